#pragma once

// The steps by which the guide leads a new player through the campaign's screens.
enum CampaignGuideStep {
    GUIDE_CAMPAIGN_PAGE = 3,
    GUIDE_FIRST_BATTLE,
    GUIDE_FIGHT,
    GUIDE_HELPER,
    GUIDE_FORMATION,
    GUIDE_VICTORY,
    GUIDE_ADD_FRIEND,
    GUIDE_LEAVE_HELPER,

    GUIDE_CAMPAIGN_PAGE_AGAIN = 25,
    GUIDE_SECOND_BATTLE,
};

/*
 * Checks how a schema is learned from a sample document and turned into C++ source. Learn parses
 * the sample and hands it to the schema; the tests then look at the marks on the schema's nodes,
 * at the guessed types and plurals, and at fragments of the generated code.
 */
#include "pfs/xml/XmlSchema.h"

#include <gmock/gmock.h>

namespace slim {
namespace {

using testing::HasSubstr;

// A sample that does not parse never reaches the schema, because && stops before constructFromXml.
bool Learn(XmlSchema& schema, const std::wstring& sample) {
    XmlDocument document;
    return document.OpenString(sample) && schema.constructFromXml(document);
}

TEST(XmlSchema, LearnsFromASample) {
    XmlSchema schema;
    ASSERT_TRUE(Learn(schema, L"<r n=\"12\"><c/><c/><d><r x=\"1\"/></d></r>"));
    const XmlNode* const r = schema.getSchema().findChild(L"r");
    const auto marks = [&](const XmlNode* parent, const wchar_t* name) {
        std::wstring text;
        for (const auto& mark : parent->findChild(name)->getAttributes())
            text += mark->getName() + L"=" + mark->getString() + L" ";
        return text;
    };
    // The attribute n becomes a child node marked attribute=true, c is multiple because it occurs
    // twice, and the r inside r is only marked recursive, without children, which keeps the schema
    // finite.
    EXPECT_EQ(marks(r, L"n"), L"type=int attribute=true ");
    EXPECT_EQ(marks(r, L"c"), L"type=string multiple=true ");
    EXPECT_EQ(marks(r->findChild(L"d"), L"r"), L"recursive=true ");
    EXPECT_TRUE(r->findChild(L"d")->findChild(L"r")->getChildren().empty());
    // Here n is both an attribute and a child of a, and the schema refuses the sample.
    EXPECT_FALSE(Learn(schema, L"<r><a n=\"1\"><n/></a></r>"));
}

TEST(XmlSchema, GuessesTypes) {
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"false", L"bool"}, {L"", L"string"},  {L"1.5", L"float"}, {L"1.5.2", L"string"},
        {L"1,2", L"string"}, {L"(12)", L"int"}, {L"(12", L"int"},   {L"12)", L"string"},
        {L"(1)x", L"int"},   {L"-", L"int"},    {L".", L"float"},   {L"--1", L"string"},
    };
    for (const auto& [text, type] : cases) EXPECT_EQ(XmlSchema::guessType(text), type) << text;
}

TEST(XmlSchema, Plurals) {
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"entry", L"entries"}, {L"key", L"keys"}, {L"box", L"boxes"}, {L"match", L"matches"},
        {L"path", L"paths"},    {L"ky", L"kys"},   {L"", L""},
    };
    // A y after a consonant becomes ies, as in entry, but the two letters of ky just get an s.
    for (const auto& [name, plural] : cases) EXPECT_EQ(XmlSchema::getPluralName(name), plural);
}

TEST(XmlSchema, WritesSource) {
    XmlSchema schema;
    ASSERT_TRUE(
        Learn(schema, L"<shop value=\"true\" name=\"a\"><item id=\"1\"/><item id=\"2\"/></shop>"));
    std::wstring declarations, definitions;
    EXPECT_TRUE(schema.generateCodeForNode(schema.getSchema(), declarations, definitions));
    // shop has a vector of item, so item has to be declared first.
    EXPECT_LT(declarations.find(L"struct item"), declarations.find(L"struct shop"));
    EXPECT_THAT(declarations, HasSubstr(L"shop() : value(false) {}"));
    EXPECT_THAT(declarations, HasSubstr(L"\tstd::vector<item> items;\r\n"));
    EXPECT_THAT(declarations, HasSubstr(L"\tbool              value;\r\n"));
    EXPECT_THAT(definitions, HasSubstr(L"node->findAttribute(L\"value\")) "
                                       L"this->value = value->getBool();"));
    // An empty name is not written as an attribute.
    EXPECT_THAT(definitions, HasSubstr(L"if (this->name != L\"\") node->addAttribute(L\"name\", "
                                       L"L\"\")->setString(this->name);"));
}

}  // namespace
}  // namespace slim

/*
 * Tests that foreign text loses control signs and odd line breaks, and that stepping through a
 * text forwards and backwards stops at the same visible letters.
 */
namespace Engine.Tests;

public class PlainTextTests
{
    [Theory]
    [InlineData("Zoë 👩‍👩‍👧 משה", "Zoë 👩‍👩‍👧 משה")]
    [InlineData("a\tb\r\nc\rd\u2028e", "a b\nc\nd\ne")]
    [InlineData("\u0007bell\u0000 \u202Eevil\u202C \uFFFC\uFEFF", "bell evil ")]
    public void ForeignTextIsCleaned(string text, string expected) => Assert.Equal(expected, PlainText.Clean(text));

    [Fact]
    public void LettersEndWherePeopleSeeThemEnd()
    {
        string[] letters = ["a", "\n", "e\u0301", "👩‍👩‍👧", "🇩🇪", "🇫🇷", "\n", "1️⃣", "ש"];
        var text = string.Concat(letters);
        List<string> forwards = [], backwards = [];
        // Next gives the index behind the letter that begins at 'at', so an emoji family is one
        // step and two flags in a row are two.
        for (int at = 0, next; at < text.Length; at = next)
            forwards.Add(text[at..(next = PlainText.Next(text, at))]);
        for (int at = text.Length, before; at > 0; at = before)
            backwards.Insert(0, text[(before = PlainText.Previous(text, at))..at]);
        Assert.Equal(letters, forwards);
        Assert.Equal(letters, backwards);
    }
}

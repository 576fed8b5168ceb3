/*
 * Checks the way of a text from written markup to drawn pixels. MarkedText.Parse takes out the
 * markup, TextOrder.Arrange places words of mixed direction, and TextLayout draws the text or
 * wraps, shrinks and shortens it to fit a box. The layout tests get size and look from a named
 * style through LookOf, so a changed style can shift the widths at which they pass. xUnit makes a
 * new instance for each test, so each one has its own running TestGame, which Dispose ends.
 */
using System.Numerics;
using SkiaSharp;

namespace Engine.Tests;

/// <summary>Tests how texts are parsed, ordered, wrapped and shortened.</summary>
public sealed class TextTests : IDisposable
{
    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    [Theory]
    [InlineData("<B>Hi</b> <size=30>you</size> <q>there</q>", "Hi you there")]
    [InlineData("[FF0000]red[-] [not a colour]", "red [not a colour]")]
    [InlineData("1 < 2 > 0 <3", "1 < 2 > 0 <3")]
    public void Markup_is_not_part_of_the_shown_text(string written, string shown) => Assert.Equal(shown, MarkedText.Parse(written).Text);

    [Theory]
    [InlineData("a AB b", "a BA b")] // capitals stand for letters that run from right to left
    [InlineData("AB 1 C!", "!C 1 BA")]
    [InlineData("a A 1 B 2 b", "a B 1 A 2 b")]
    [InlineData("A b c D", "D b c A")]
    public void Left_to_right_and_right_to_left_words_are_placed_in_reading_order(string text, string seen)
    {
        // Each letter becomes a piece one unit wide at its own index. Spaces are left out, so they
        // come back only as gaps between the new positions.
        var pieces = text.Select((letter, i) => (Letter: letter, X: (float)i, Direction: DirectionOf(letter))).Where(piece => piece.Letter != ' ').ToList();
        // The first letter with a direction decides that of the whole line. "AB 1 C!" begins with
        // A, so it runs from right to left and its "!" ends up at the far left.
        int ownDirection = pieces.First(piece => piece.Direction != 0).Direction;
        var line = new string(' ', text.Length).ToCharArray();
        TextOrder.Arrange(pieces.ConvertAll(piece => (piece.X, Width: 1f, piece.Direction)), ownDirection, Place);
        Assert.Equal(seen, new string(line));

        // Called with the index of each piece and its new position.
        void Place(int piece, float x) => line[(int)x] = pieces[piece].Letter;

        // Digits and punctuation count as 0, so their place depends on the words around them.
        static int DirectionOf(char letter)
        {
            if (char.IsUpper(letter)) return -1;
            return char.IsLower(letter) ? 1 : 0;
        }
    }

    [Theory]
    [InlineData("你好", false)]
    [InlineData("もしもし", false)]
    [InlineData("مرحبا", false)]
    [InlineData("שלום", false)]
    [InlineData("नमस्ते", false)]
    [InlineData("สวัสดี", false)]
    [InlineData("😀", true)]
    public void Letters_that_our_font_lacks_come_from_the_systems_fonts(string text, bool isYellow)
    {
        using var picture = new SKBitmap(400, 100);
        using (var canvas = new SKCanvas(picture))
            new TextLayout(MarkedText.Parse(text), LookOf("body")).Draw(canvas, new(400, 100), Align.Left, Color.White, gradient: null);
        Assert.Contains(picture.Pixels, pixel => pixel.Alpha > 200); // ./test installs the fonts
        // The text is drawn in white, where red equals blue. A large difference means that the
        // glyph brought its own colours, as an emoji does.
        Assert.Equal(isYellow, picture.Pixels.Any(pixel => pixel.Alpha > 200 && pixel.Red - pixel.Blue > 100));
    }

    [Fact]
    public void Markup_written_by_players_is_shown_as_plain_text() => Assert.Equal("<b>[FF0000]Bob", MarkedText.Parse(Label.Escape("<b>[FF0000]Bob")).Text);

    [Theory]
    [InlineData("title", 2000, 80, 1)] // fits
    [InlineData("title", 560, 80, 1)] // shrinks
    [InlineData("title", 400, 200, 2)] // breaks
    [InlineData("body", 150, 200, 2)] // running text breaks before it shrinks
    public void Text_too_wide_shrinks_then_breaks(string style, float width, float height, int lines)
    {
        var layout = TextLayout.Fit(MarkedText.Parse("TOO WIDE FOR ONE"), LookOf(style), new Vector2(width, height), minShrink: .75f, wraps: true);
        Assert.Equal(lines, layout.LineCount);
        Assert.InRange(layout.Shrink, .75f, 1);
        Assert.InRange(layout.Width, 1, width + 1);
    }

    [Theory]
    [InlineData("hahahahahahahahahahahahahahahahahahahahahahahahaha yes")]
    [InlineData("😀👍🏽👨‍👩‍👧😀👍🏽👨‍👩‍👧😀👍🏽👨‍👩‍👧😀👍🏽👨‍👩‍👧😀👍🏽👨‍👩‍👧 yes")]
    [InlineData("สวัสดีครับสวัสดีครับสวัสดีครับสวัสดีครับสวัสดีครับ yes")]
    public void A_word_wider_than_its_line_goes_on_in_the_next(string text)
    {
        var layout = TextLayout.Fit(MarkedText.Parse(text), LookOf("body"), new Vector2(300, 400), minShrink: .75f, wraps: true);
        // The word has to be broken at full size, without losing or adding a character.
        Assert.Equal((text, 1f), (layout.Text, layout.Shrink));
        Assert.InRange(layout.LineCount, 2, 5);
        Assert.InRange(layout.Width, 1, 301);
    }

    [Fact]
    public void A_shortened_text_never_ends_in_half_an_emoji()
    {
        var emojis = string.Concat(Enumerable.Repeat("😀", 40));
        // Each further letter moves the emojis by one character while an emoji takes two, so the
        // cut is tried at both odd and even positions.
        for (int length = 0; length < 8; length++)
        {
            var text = MarkedText.Parse(new string('a', length) + emojis + "end of it all");
            var layout = TextLayout.Fit(text, LookOf("body"), new Vector2(90, 30), minShrink: .75f, wraps: false);
            Assert.InRange(layout.Width, 0, 91);
            // A high surrogate here would have lost its second half. The check of the length keeps
            // the index valid for very short results.
            bool isEmojiCut = layout.Text.Length > 1 && char.IsHighSurrogate(layout.Text[^2]); // the last character before the "…"
            Assert.False(isEmojiCut);
        }
    }

    static TextLayout.Look LookOf(string style) => new(Styles.Text(style), Font: null, Styles.Text(style).Size, Bold: false, Italic: false);
}

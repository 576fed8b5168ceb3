/*
 * Tests the word filter with the game's real configuration: what it masks, what it leaves alone,
 * and how it works together with ChatText.Clean, which runs before it. The last test runs the
 * filter over the game's own English texts and the names from the people rules.
 */
using System.Text.Json;
using Protocol;

namespace Server.Tests;

public sealed class WordFilterTests
{
    static readonly WordFilter sFilter = new GameContent(GameFolders.Content).Config<WordFilter>("jsons/wordfilter");

    /// <summary>
    /// Each hidden character becomes one asterisk, so the length stays the same: an address of 22
    /// characters gives 22 asterisks. The third and fifth rows must come back unchanged.
    /// </summary>
    [Theory]
    [InlineData("What the FUCK!", "What the ****!")]
    [InlineData("sh1t, b!tch and fuuuuck", "****, ***** and *******")]
    [InlineData("Assassins pass the class in Scunthorpe, 455 times", "Assassins pass the class in Scunthorpe, 455 times")]
    [InlineData("look at evil.example.com/x?y=1 or http://1.2.3.4 now.", "look at ********************** or ************** now.")]
    [InlineData("Wait...come on. 3.5 seconds", "Wait...come on. 3.5 seconds")]
    public void Bad_words_and_addresses_are_hidden_and_nothing_else(string text, string shown) => Assert.Equal(shown, sFilter.Mask(text));

    /// <summary>
    /// Clean removes a joiner inside a bad word, so five characters become four asterisks, not
    /// five.
    /// </summary>
    [Theory]
    // Joiners (200D) and variation selectors (FE0F) within bad words.
    [InlineData("fu\u200Dck, f\uFE0Fuck, sh1\u200Dt", "****, ****, ****")]
    // This Persian word needs its non-joiner (200C), and the heart its variation selector.
    [InlineData("\u0645\u06CC\u200C\u062E \u2764\uFE0Ffuck", "\u0645\u06CC\u200C\u062E \u2764\uFE0F****")]
    public void Invisible_characters_hide_no_bad_word_and_stay_where_they_are_needed(string text, string shown) =>
        Assert.Equal(shown, sFilter.Mask(ChatText.Clean(text, maxLength: 100)));

    [Fact]
    public void The_games_own_texts_pass_the_word_filter()
    {
        var texts = from file in Directory.EnumerateFiles(Path.Combine(GameFolders.Content, "texts", "en"), "*.json")
                    from text in TextsIn(JsonSerializer.Deserialize<JsonElement>(File.ReadAllText(file)))
                    select text.ToString();
        string[] people = [.. new GameContent(GameFolders.Content).Rules.Read<PeopleRules>().People.Select(person => person.Name)];
        // The query is lazy, so the files are read only here. A nested value is checked as its raw
        // JSON text, because ToString returns that for objects and lists.
        Assert.DoesNotContain(texts.Concat(people), sFilter.Hits);

        static IEnumerable<JsonElement> TextsIn(JsonElement table)
        {
            if (table.ValueKind == JsonValueKind.Array) return table.EnumerateArray();
            return table.EnumerateObject().Select(term => term.Value);
        }
    }
}

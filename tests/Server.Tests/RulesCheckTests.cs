/*
 * Tests RulesCheck from both sides: the game's own content must give no problems, and a copy with
 * one misspelt word must give exactly the problems listed for it. The copy is made in a temporary
 * folder, so the real rules are never changed.
 */
namespace Server.Tests;

public sealed class RulesCheckTests
{
    [Fact]
    public void All_rules_of_the_game_are_valid() => Assert.Empty(RulesCheck.FindProblems(GameFolders.Content, typeof(GameContent).Assembly));

    /// <summary>
    /// Each row names a rules file, the text to replace, its misspelling and the expected problems
    /// in order. A misspelt key that the rules require gives two problems, one for the unknown key
    /// and one for the missing one; an optional key gives only the first.
    /// </summary>
    [Theory]
    [InlineData("royale", "\"damagePerSecond\"", "\"damagePerSecnd\"",
        "rules/royale.json storm waves [0]: nobody reads \"damagePerSecnd\"", "rules/royale.json storm waves [0]: \"damagePerSecond\" is missing")]
    [InlineData("rumble", "\"variants\": {", "\"variants\": {\"late\": {\"winn\": 3}, ", "rules/rumble.json variants late: nobody reads \"winn\"")]
    [InlineData("tasks", "\"target\"", "\"traget\"", "rules/tasks.json [0]: nobody reads \"traget\"", "rules/tasks.json [0]: \"target\" is missing")]
    [InlineData("mystery", "\"KillCoolDown\"", "\"KillCooldwon\"", "rules/mystery.json options: nobody reads \"KillCooldwon\"")]
    [InlineData("chores", "\"4\": \"eOddOne\"", "\"4\": \"eOddTwo\"", "rules/chores.json: $.maps.MANSION.short[2].4 is no such value")]
    [InlineData("missions", "match_sfs.tk", "match_sfs.kt", "rules/missions.json: kills asks for \"match_sfs.kt\", which nobody counts")]
    [InlineData("pass", "\"id\": \"gold\"", "\"id\": \"glod\"", "rules/pass.json: \"glod\" is no item")]
    [InlineData("offers", "\"itemId\": \"gem\"", "\"itemId\": \"gme\"", "rules/offers.json: \"gme\" is no item")]
    [InlineData("speech", "\"Skips\"", "\"Skip\"", "rules/speech.json: there are no words for \"Skips\"")]
    public void A_misspelt_word_in_the_rules_is_reported_with_its_place(string table, string right, string wrong, params string[] problems)
    {
        var content = Directory.CreateTempSubdirectory("quorrels-rules-");
        var rules = content.CreateSubdirectory("rules");
        // The check gets one content folder, so the configuration has to appear beside the copied
        // rules. A link is enough, since only the rules are changed.
        Directory.CreateSymbolicLink(Path.Combine(content.FullName, "config"), Path.Combine(GameFolders.Content, "config"));
        foreach (string file in Directory.GetFiles(Path.Combine(GameFolders.Content, "rules")))
            File.Copy(file, Path.Combine(rules.FullName, Path.GetFileName(file)));
        string changed = Path.Combine(rules.FullName, table + ".json");
        string text = File.ReadAllText(changed);
        // Misspells only the first occurrence.
        int at = text.IndexOf(right, StringComparison.Ordinal);
        // If the rules no longer contain the text, the index is -1 and Remove throws, so an
        // outdated row fails instead of testing unchanged rules.
        File.WriteAllText(changed, text.Remove(at, right.Length).Insert(at, wrong));

        Assert.Equal(problems, RulesCheck.FindProblems(content.FullName, typeof(GameContent).Assembly));
        content.Delete(recursive: true); // deletes the link to the configuration, not the configuration itself
    }
}

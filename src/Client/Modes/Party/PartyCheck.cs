/*
 * Compares the games named in the party rules with the poster screen, the game looks and the arena
 * group, and yields a line of text for each mismatch.
 */
using System.Xml.Linq;

namespace Client;

/// <summary>Checks that each game of Pool Party has an arena, rules and a poster.</summary>
sealed class PartyCheck : IChecksContent
{
    const string kPosters = "cells/dpg_revealScreen";

    /// <summary>
    /// An iterator, so nothing is read or checked until the caller enumerates the result.
    /// </summary>
    public IEnumerable<string> FindProblems()
    {
        var posters = XDocument.Parse(Content.Text(kPosters)!).Descendants("m_miniGameUIDetail");
        HashSet<string> gamesWithPoster = [.. posters.Attributes("GameId").Select(id => id.Value)];
        const string kArenas = DPGAssetsManager.kLabel;
        foreach (string id in MatchRules.Of<PartyRules>().Games)
        {
            string place = $"content/rules/party.json: {id}";
            if (!gamesWithPoster.Contains(id)) yield return $"{place} has no poster in content/{kPosters}.xml";
            // The arena's name comes from the game info, so it can be looked up only once that
            // info is found.
            if (DPGUIColorInfoHandler.GetGameInfoFor(id) is not { } game) yield return $"{place} has no arena and no rules in PartyLooks.json";
            else if (!Content.Locate(kArenas).Contains(game.Arena)) yield return $"{place}: {game.Arena} is missing among {kArenas} of content/groups.json";
        }
    }
}

/*
 * Collects, for each crate, the names of all heroes whose rarity is a key of its item
 * distribution, and reports a problem if they differ from the crate's hero list. Both are compared
 * as sets, so order and duplicates don't matter.
 */
namespace Client;

/// <summary>Checks that the heroes shown for a crate match the rarities of its contents.</summary>
sealed class CrateCheck : IChecksContent
{
    const string kHeroes = "jsons/heros";

    public IEnumerable<string> FindProblems()
    {
        var config = ConfigFile.Parse<CrateConfigData>(Content.Text(CrateConfigData.JSON_FILENAME));
        var heroes = ConfigFile.Parse<HeroCollectionData>(Content.Text(kHeroes));
        // The comparison needs both files, so a single problem is reported if either can't be
        // parsed.
        if (config is null || heroes is null) return ["The crates can't be read"];
        var names = heroes.Heros.ToDictionary(hero => hero.Id, hero => hero.HeroName);
        var heroesByRarity = MatchRules.Of<CrateRow>().HeroesByShare;
        return from crate in config.Crates
               let inside = crate.ItemDistribution.Keys.SelectMany(rarity => heroesByRarity[rarity]).Select(id => names[id]).ToHashSet()
               where !inside.SetEquals(crate.HeroList)
               select $"content/config/{CrateConfigData.JSON_FILENAME}.json: {crate.Id} brings {string.Join(", ", inside)}, "
                   + $"but shows {string.Join(", ", crate.HeroList)}";
    }
}

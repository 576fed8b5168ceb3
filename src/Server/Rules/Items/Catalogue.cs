using System.Text.Json.Serialization;

namespace Server;

/// <summary>All items of the game, the heroes with their upgrade trees, and the contents that the shop promises for each kind of crate.</summary>
public sealed class Catalogue
{
    readonly Dictionary<string, Item> _items;
    readonly List<Item> _earnedByDeeds;
    readonly HashSet<string> _colours;
    readonly Dictionary<string, Hero> _heroes = [];
    readonly Dictionary<string, UpgradeNode> _upgrades = [];
    readonly Dictionary<string, CratePromise> _crates;

    public Catalogue(GameContent content)
    {
        _items = GameContent.As<List<Item>>(content.Config("jsons/gameelements").GetProperty("gameelements"), "gameelements").ToDictionary(item => item.Id);
        _earnedByDeeds = [.. _items.Values.Where(item => item.Conditions.Any(condition => condition.Key is not null))];
        _colours = [.. content.Config("jsons/zor_custColor").GetProperty("colors").EnumerateArray()
            .Select(colour => colour.GetProperty("id").ToString())];
        _crates = GameContent.As<List<CratePromise>>(content.Config("jsons/crates").GetProperty("crates"), "crates").ToDictionary(crate => crate.Id);
        foreach (var entry in GameContent.As<List<HeroEntry>>(content.Config("jsons/heros").GetProperty("heros"), "heros"))
        {
            var nodes = GameContent.As<Dictionary<string, UpgradeNode>>(content.Config("jsons/" + entry.Id).GetProperty(entry.Id), entry.Id);
            _heroes[entry.Id] = new Hero(entry.Id, entry.Token, _items[entry.Id].Rarity, entry.Weapons, nodes);
            foreach (var node in nodes.Values)
                _upgrades[node.Item] = node with { Hero = entry.Id };
        }
    }

    public IReadOnlyCollection<Hero> Heroes => _heroes.Values;

    /// <summary>Items that are unlocked when a statistic reaches a certain number.</summary>
    public IEnumerable<Item> EarnedByDeeds => _earnedByDeeds;

    public bool IsColour(string id) => _colours.Contains(id);

    public Item? Find(string id) => _items.GetValueOrDefault(id);

    public Hero? FindHero(string id) => _heroes.GetValueOrDefault(id);

    public Hero? HeroOfToken(string token) => _heroes.Values.FirstOrDefault(hero => hero.Token == token);

    public CratePromise PromiseOf(string crate) => _crates[crate];

    /// <summary>The step of a hero's upgrade tree that is bought under this item id.</summary>
    public UpgradeNode? FindUpgrade(string id) => _upgrades.GetValueOrDefault(id);

    /// <summary>The number in a hero's id, as in "IGS-7".</summary>
    public static string NumberOf(string hero) => hero[(hero.IndexOf('-') + 1)..];

    sealed record HeroEntry(
        string Id,
        [property: JsonPropertyName("unl")] string Token,
        [property: JsonPropertyName("wpids")] IReadOnlyList<string> Weapons);
}

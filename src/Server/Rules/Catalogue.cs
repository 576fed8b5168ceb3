using System.Text.Json.Serialization;

namespace Server;

/// <summary>Every item of the game with its kind, rarity and price, and the heroes with their upgrade trees.</summary>
public sealed class Catalogue
{
    readonly Dictionary<string, Item> _items;
    readonly Dictionary<string, Hero> _heroes = [];
    readonly Dictionary<string, UpgradeNode> _upgrades = [];

    public Catalogue(GameContent content)
    {
        _items = GameContent.As<List<Item>>(content.Config("jsons/gameelements").GetProperty("gameelements"), "gameelements").ToDictionary(item => item.Id);
        foreach (var entry in GameContent.As<List<HeroEntry>>(content.Config("jsons/heros").GetProperty("heros"), "heros"))
        {
            var nodes = GameContent.As<Dictionary<string, UpgradeNode>>(content.Config("jsons/" + entry.Id).GetProperty(entry.Id), entry.Id);
            _heroes[entry.Id] = new Hero(entry.Id, entry.Token, _items[entry.Id].Rarity, entry.Weapons, nodes);
            foreach (var node in nodes.Values)
                _upgrades[node.Item] = node with { Hero = entry.Id };
        }
    }

    public IReadOnlyCollection<Hero> Heroes => _heroes.Values;

    public Item? Find(string id) => _items.GetValueOrDefault(id);

    public Hero? FindHero(string id) => _heroes.GetValueOrDefault(id);

    public Hero? HeroOfToken(string token) => _heroes.Values.FirstOrDefault(hero => hero.Token == token);

    /// <summary>The step of a hero's tree that is bought under this id.</summary>
    public UpgradeNode? FindUpgrade(string id) => _upgrades.GetValueOrDefault(id);

    /// <summary>The number in a hero's id, as in "IGS-7".</summary>
    public static string NumberOf(string hero) => hero[(hero.IndexOf('-') + 1)..];

    sealed record HeroEntry(
        string Id,
        [property: JsonPropertyName("unl")] string Token,
        [property: JsonPropertyName("wpids")] IReadOnlyList<string> Weapons);
}

/// <summary>One entry of the catalogue.</summary>
public sealed record Item
{
    public required string Id { get; init; }
    [JsonPropertyName("tp")] public required string Kind { get; init; }
    [JsonPropertyName("rty")] public string Rarity { get; init; } = "common";
    [JsonPropertyName("co")] public IReadOnlyList<Price> Prices { get; init; } = [];

    /// <summary>What one piece is worth: coins in a pack, seconds of a speed-up, points.</summary>
    [JsonPropertyName("va")] public int Value { get; init; } = 1;

    [JsonPropertyName("at")] public IReadOnlyList<string> For { get; init; } = [];
    [JsonPropertyName("ul_cnd")] public IReadOnlyList<ItemCondition> Conditions { get; init; } = [];

    /// <summary>The price in a currency; null when it is not sold for it.</summary>
    public int? PriceIn(string currency) => Prices.FirstOrDefault(price => price.Currency == currency) is { } price ? (int)Math.Ceiling(price.Amount) : null;
}

/// <summary>An amount of one currency.</summary>
public sealed record Price([property: JsonPropertyName("c")] string Currency, [property: JsonPropertyName("v")] double Amount);

/// <summary>What must be reached before an item can be bought: a level of its hero, or a number of a statistic.</summary>
public sealed record ItemCondition([property: JsonPropertyName("hlvl")] int HeroLevel, string? Key, int Value);

/// <summary>A hero with his token, his weapons and the steps of his tree.</summary>
public sealed record Hero(string Id, string Token, string Rarity, IReadOnlyList<string> Weapons, IReadOnlyDictionary<string, UpgradeNode> Tree);

/// <summary>One step of a hero's tree: a stronger stat, or the next level.</summary>
public sealed record UpgradeNode
{
    [JsonIgnore] public string Hero { get; init; } = "";
    [JsonPropertyName("info")] public required string Item { get; init; }
    [JsonPropertyName("nxt")] public IReadOnlyList<string> Next { get; init; } = [];
    [JsonPropertyName("hlvl")] public int Level { get; init; }
    [JsonPropertyName("unl")] public IReadOnlyDictionary<string, string> Unlocks { get; init; } = new Dictionary<string, string>();
    [JsonPropertyName("mods")] public IReadOnlyList<UpgradeMod> Mods { get; init; } = [];
    [JsonPropertyName("co")] public IReadOnlyList<Price> Prices { get; init; } = [];
}

/// <summary>What a step changes, and on which weapon: "p" the first, "s" the second, else the hero himself.</summary>
public sealed record UpgradeMod(
    [property: JsonPropertyName("mid")] string Id,
    [property: JsonPropertyName("attp")] string? Target,
    [property: JsonPropertyName("va")] double Value);

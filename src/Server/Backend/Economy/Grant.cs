using Api;

namespace Server;

/// <summary>What a player has received.</summary>
public sealed class Grant
{
    public List<Goods> Rewards { get; } = [];

    /// <summary>Items that the player already had, with what they got instead.</summary>
    public Dictionary<string, Goods> Duplicates { get; } = [];

    /// <summary>How many items the player gave away in a sale.</summary>
    public int Sold { get; set; }

    /// <summary>Everything that the player got, including replacements, with one entry for each item.</summary>
    public IEnumerable<Reward> Shown => Rewards.Concat(Duplicates.Values)
        .GroupBy(goods => goods.Id)
        .Select(same => new Reward { ItemId = same.Key, Quantity = same.Sum(goods => goods.Quantity) });

    public void Add(Grant other)
    {
        Rewards.AddRange(other.Rewards);
        foreach (var (item, instead) in other.Duplicates)
            Duplicates[item] = instead;
    }
}

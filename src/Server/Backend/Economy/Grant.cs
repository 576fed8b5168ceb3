using Api;

namespace Server;

/// <summary>What a player was given.</summary>
public sealed class Grant
{
    public List<Goods> Rewards { get; } = [];

    /// <summary>Items that he already had, with what he got instead.</summary>
    public Dictionary<string, Goods> Duplicates { get; } = [];

    /// <summary>So many of what he sold went for it.</summary>
    public int Sold { get; set; }

    /// <summary>All that arrived, replacements included, each currency once.</summary>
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

namespace Client;

/// <summary>What a shelf shows of one thing: something to wear, a colour, a pet, a pod or a piece of furniture.</summary>
public record GridItem(string Id, string Icon, string Rarity, int Sort)
{
    /// <summary>Colours the whole cell; for pots of paint.</summary>
    public Color? Paint { get; init; }
    public bool IsOwned { get; init; }
    public bool IsEquipped { get; init; }
    public bool IsLocked { get; init; }

    /// <summary>Begins a row of its own where things are sorted by <see cref="FilterSearchScript.Group"/>.</summary>
    public string Group { get; init; } = "";

    /// <summary>Somebody else in the room wears it.</summary>
    public bool IsUsed { get; init; }

    /// <summary>Written in the cell, where there is room for it.</summary>
    public string Name { get; init; } = "";

    /// <summary>Shown from two on.</summary>
    public int Quantity { get; init; }

    /// <summary>NEW, SALE, RENT or GET FREE; none: empty.</summary>
    public string Tag { get; init; } = "";

    /// <summary>A word that calls for attention.</summary>
    public string Badge { get; init; } = "";
}

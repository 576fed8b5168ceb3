namespace Client;

/// <summary>An item in a grid, such as a hat, a colour, a pet or a piece of furniture.</summary>
public record GridItem(string Id, string Icon, string Rarity, int Sort)
{
    /// <summary>The colour to show, if the item is a colour; else null.</summary>
    public Color? Paint { get; init; }
    public bool IsOwned { get; init; }
    public bool IsEquipped { get; init; }
    public bool IsLocked { get; init; }

    /// <summary>Header under which the item is listed if the list is sorted by <see cref="FilterSearchScript.Group"/>.</summary>
    public string Group { get; init; } = "";

    /// <summary>True for a colour that another player in the room has, so that it can't be chosen.</summary>
    public bool IsUsed { get; init; }

    /// <summary>Name of an animation, which has no icon; empty for other items.</summary>
    public string Name { get; init; } = "";

    /// <summary>For pets and pods, the number that the player has; 0 for other items. Shown if there are at least two.</summary>
    public int Quantity { get; init; }

    /// <summary>NEW, SALE, RENT or GET FREE; empty for none.</summary>
    public string Tag { get; init; } = "";

    /// <summary>Text of the badge that draws attention to the item; empty for none.</summary>
    public string Badge { get; init; } = "";
}

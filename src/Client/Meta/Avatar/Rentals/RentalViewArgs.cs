using Api;

namespace Client;

/// <summary>How the player stands to a thing that he may have without paying.</summary>
public readonly record struct RentalViewArgs
{
    public string itemId { get; init; }
    public bool isOwned { get; init; }
    public bool isEquipped { get; init; }

    /// <summary>The clips that earn it for good, if any do.</summary>
    public PlayerTask? playerTask { get; init; }

    /// <summary>None: it can't be rented.</summary>
    public RentalItem? rentalItem { get; init; }
    public RentalDetail? rentalDetail { get; init; }

    /// <summary>Told after each attempt; after a success the thing can be put on.</summary>
    public Action<bool, string>? onRentalDone { get; init; }
    public bool allowRent { get; init; }

    /// <summary>Among colours nothing has a price: they are on as soon as they are tapped.</summary>
    public InventroyTab customizationTab { get; init; }
    public string uiName { get; init; }
    public string uiLocation { get; init; }
}

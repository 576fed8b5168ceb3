using Api;

namespace Client;

/// <summary>The state of an item for <see cref="RentalView"/>.</summary>
public readonly record struct RentalViewArgs
{
    public string itemId { get; init; }
    public bool isOwned { get; init; }
    public bool isEquipped { get; init; }

    /// <summary>The task that unlocks the item for watching video ads; null if there is none.</summary>
    public PlayerTask? playerTask { get; init; }

    /// <summary>How the item can be rented; null if it can't.</summary>
    public RentalItem? rentalItem { get; init; }
    public RentalDetail? rentalDetail { get; init; }

    /// <summary>Called with true and the item's id when the player can equip the item, with false if getting it has failed.</summary>
    public Action<bool, string>? onRentalDone { get; init; }
    public bool allowRent { get; init; }

    /// <summary>Tab on which the item is shown. Colours have no price button, since a tap equips them.</summary>
    public InventroyTab customizationTab { get; init; }
    public string uiName { get; init; }
    public string uiLocation { get; init; }
}

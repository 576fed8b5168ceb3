namespace Client;

/// <summary>The cards of a selection popup, and the callback that receives the id of the selected one.</summary>
public struct CardPopupArgs
{
    public List<CardViewArgs>? cardViewList;
    public Action<string>? onCardClicked;
    public bool shouldCloseOnCardSelection;

    /// <summary>Template of the cards; null for the popup's own.</summary>
    public Template? cardPrefab;

    /// <summary>True if the player can deselect the selected card.</summary>
    public bool allowSwitchOff;

    /// <summary>Whether the card with this number as its id is selected; null to take <see cref="CardViewArgs.isSelected"/> instead.</summary>
    public Func<int, bool>? isCardSelected;
}

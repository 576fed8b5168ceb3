namespace Client;

/// <summary>What a popup of cards shows, and whom it tells the id of the chosen one.</summary>
public struct CardPopupArgs
{
    public List<CardViewArgs>? cardViewList;
    public Action<string>? onCardClicked;
    public bool shouldCloseOnCardSelection;

    /// <summary>Null: the popup's own.</summary>
    public Template? cardPrefab;
    public bool allowSwitchOff;
    public Func<int, bool>? isCardSelected;
}

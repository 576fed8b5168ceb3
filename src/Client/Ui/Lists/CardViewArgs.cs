namespace Client;

/// <summary>All that the card of a mode or a map shows.</summary>
public struct CardViewArgs
{
    public string id, tip, btnText;

    /// <summary>Gets the card's id.</summary>
    public Action<string>? onCardClick;
    public Sprite? icon;
    public string? iconUrl;
    public bool shouldRemoveMask;

    /// <summary>Cards of one group exclude each other.</summary>
    public ToggleGroup? toggleGroup;
    public bool isSelected, isEnabled, isNew;
    public int unlockPoints, pointsEarned;
    public object? data;
    public int mode;
}

namespace Client;

/// <summary>What a card shows in the lists of modes, maps and events.</summary>
public struct CardViewArgs
{
    public string id, tip, btnText;

    /// <summary>Called with the card's id when it is selected.</summary>
    public Action<string>? onCardClick;
    public Sprite? icon;
    public string? iconUrl;
    public bool shouldRemoveMask;

    /// <summary>Only one card of a group can be selected.</summary>
    public ToggleGroup? toggleGroup;
    public bool isSelected, isEnabled, isNew;
    public int unlockPoints, pointsEarned;
    public object? data;
    public int mode;
}

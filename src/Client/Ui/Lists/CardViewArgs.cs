namespace Client;

/// <summary>What a card shows in the lists of modes, maps and events.</summary>
public struct CardViewArgs
{
    public string id, tip, btnText;

    /// <summary>Called with the card's id when it is selected.</summary>
    public Action<string>? onCardClick;
    public Sprite? icon;
    public string? iconUrl;

    /// <summary>Not in use.</summary>
    public bool shouldRemoveMask;

    /// <summary>Only one card of a group can be selected.</summary>
    public ToggleGroup? toggleGroup;
    public bool isSelected, isEnabled, isNew;

    /// <summary>XP that a locked card requires, and XP that the player has.</summary>
    public int unlockPoints, pointsEarned;

    /// <summary>On the card of an event, the details of the event; null on other cards.</summary>
    public object? data;

    /// <summary>On the card of a mode, the mode as a number; 0 on other cards.</summary>
    public int mode;
}

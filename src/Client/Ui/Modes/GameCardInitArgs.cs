namespace Client;

/// <summary>Content and callbacks of a large card.</summary>
public struct GameCardInitArgs
{
    public int id;
    public string? tip;
    public string? btnText;

    /// <summary>Called on a tap, with the card's id and whether it is locked.</summary>
    public Action<int, bool>? onBtnClick;
    public string? iconUrl;

    /// <summary>Icon of the card. Without an icon, the card plays the animation <see cref="animName"/>.</summary>
    public Sprite? icon;
    public string? animName;
    public QZ_ToggleButtonGroup? group;

    /// <summary>True for a mode that is new in the game. The card then has a tag.</summary>
    public bool isNew;

    /// <summary>Called by the button for the rules, with the card's id. The button is shown only if this is set.</summary>
    public Action<int>? onInfoBtnClicked;
    public bool supportVoiceChat;

    /// <summary>
    /// True if the player has just unlocked the card's mode, or a mode that the card leads to. The card then shows <see cref="unlockedTxt"/>.
    /// </summary>
    public bool isNewUnlock;
    public string? unlockedTxt;
    public LockedStateInfo lockStateInfo;
}

namespace Client;

/// <summary>What one large card shows, and whom it tells of a tap.</summary>
public struct GameCardInitArgs
{
    public int id;
    public string? tip;
    public string? btnText;

    /// <summary>Gets the card's id, and whether it is locked.</summary>
    public Action<int, bool>? onBtnClick;
    public string? iconUrl;

    /// <summary>Without one the card plays <see cref="animName"/>.</summary>
    public Sprite? icon;
    public string? animName;
    public QZ_ToggleButtonGroup? group;
    public bool isNew;

    /// <summary>With one the card offers its rules.</summary>
    public Action<int>? onInfoBtnClicked;
    public bool supportVoiceChat;
    public bool isNewUnlock;
    public string? unlockedTxt;
    public LockedStateInfo lockStateInfo;
}

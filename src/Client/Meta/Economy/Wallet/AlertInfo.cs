namespace Client;

/// <summary>What the alert of an empty purse says and offers.</summary>
public sealed class AlertInfo
{
    /// <summary>Handed to the actions of the buttons.</summary>
    public int Id;
    public string HdrText = "", DescText = "", Btn1Text = "", Btn2Text = "";

    /// <summary>A button without an action is not shown.</summary>
    public Action<int>? OnBtn1Clicked, OnBtn2Clicked;
    public Action? OnCloseBtnClicked;

    /// <summary>The picture: one of the game's own by its name, else the one given, which one from the web replaces.</summary>
    public string SpriteObjectAddress = "", ImgSpriteUrl = "";
    public Sprite? ImgSprite;
    public bool IsVerticalLayout = true, ShowCloseIconButton, showWatchAdIcon;

    /// <summary>What a clip would pay.</summary>
    public int GoldRewardQuantity;
    public string uiName = "", uiLocation = "";
}

namespace Client;

/// <summary>Contents of the alert that tells players they lack gold.</summary>
public sealed class AlertInfo
{
    /// <summary>Passed to the actions of the buttons.</summary>
    public int Id;
    public string HdrText = "", DescText = "", Btn1Text = "", Btn2Text = "";

    /// <summary>Actions of the buttons. A button without an action is hidden.</summary>
    public Action<int>? OnBtn1Clicked, OnBtn2Clicked;
    public Action? OnCloseBtnClicked;

    /// <summary>Image of the alert: the name of one in the game, or the address of one to download. Otherwise <see cref="ImgSprite"/> is shown.</summary>
    public string SpriteObjectAddress = "", ImgSpriteUrl = "";
    public Sprite? ImgSprite;
    public bool IsVerticalLayout = true, ShowCloseIconButton, showWatchAdIcon;

    /// <summary>Gold that the player would get for watching an ad.</summary>
    public int GoldRewardQuantity;
    public string uiName = "", uiLocation = "";
}

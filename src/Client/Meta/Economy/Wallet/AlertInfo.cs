namespace Client;

/// <summary>Contents of the alert that tells players they lack gold.</summary>
public sealed class AlertInfo
{
    /// <summary>The <see cref="CoinSource"/> that the alert offers, as a number. The actions of the buttons receive it.</summary>
    public int Id;
    public string HdrText = "", DescText = "", Btn1Text = "", Btn2Text = "";

    /// <summary>Actions of the buttons. A button without an action is hidden.</summary>
    public Action<int>? OnBtn1Clicked, OnBtn2Clicked;
    public Action? OnCloseBtnClicked;

    /// <summary>
    /// Name of the alert's image, and web address from which an image is downloaded if the name is empty. Without either, <see cref="ImgSprite"/> is shown.
    /// </summary>
    public string SpriteObjectAddress = "", ImgSpriteUrl = "";
    public Sprite? ImgSprite;
    public bool IsVerticalLayout = true, ShowCloseIconButton, showWatchAdIcon;

    /// <summary>Gold that the player would get for watching an ad.</summary>
    public int GoldRewardQuantity;
    public string uiName = "", uiLocation = "";
}

namespace Client;

/// <summary>What a purchase is about to cost, and what one gets.</summary>
public sealed class PurchaseAlertViewArgs
{
    public string header = "", subHeader = "", message = "", subMessage = "";

    /// <summary>The picture, by its name.</summary>
    public string fgUrl = "";
    public string leftBtnTxt = "", leftBtnIcon = "", rightBtnTxt = "", rightBtnIcon = "";
    public Action? leftBtnClicked, rightBtnClicked, onCloseBtnClicked;
    public bool allowCloseOnButtonTap = true;
}

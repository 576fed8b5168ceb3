namespace Client;

/// <summary>What the popup of a short purse says; a button without an action is not shown.</summary>
public sealed class InsufficientFundsInfo
{
    public string Title = "", Message = "", ActionBtnText = "", NegativeBtnText = "";
    public Action? OnClickOfActionBtn, OnClickOfNegativeBtn;
    public bool AllowCloseOnBtnTap = true;
}

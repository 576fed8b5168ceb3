namespace Client;

/// <summary>Contents of the <see cref="InsufficientFundsPopup"/>. A button without an action is hidden.</summary>
public sealed class InsufficientFundsInfo
{
    public string Title = "", Message = "", ActionBtnText = "", NegativeBtnText = "";
    public Action? OnClickOfActionBtn, OnClickOfNegativeBtn;
    public bool AllowCloseOnBtnTap = true;
}

namespace Client;

/// <summary>Contents of the alert that asks for confirmation before a purchase.</summary>
public sealed class PurchaseAlertViewArgs
{
    public AlertViewArgs alertViewArgs;

    /// <summary>Currencies whose icons are shown on the buttons.</summary>
    public string leftBtnIcon = "", rightBtnIcon = "";

    /// <summary>What the player still has to do before they can buy the item.</summary>
    public string subMessage = "";
}

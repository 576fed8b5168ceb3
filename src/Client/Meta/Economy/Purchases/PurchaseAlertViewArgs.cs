namespace Client;

/// <summary>An alert that asks before something is bought.</summary>
public sealed class PurchaseAlertViewArgs
{
    public AlertViewArgs alertViewArgs;

    /// <summary>The currencies of the prices that stand on the buttons.</summary>
    public string leftBtnIcon = "", rightBtnIcon = "";

    /// <summary>What still keeps the player from buying it.</summary>
    public string subMessage = "";
}

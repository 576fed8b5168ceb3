namespace Client;

/// <summary>Actions of players on items for sale, for analytics.</summary>
public enum UIInteractionAction
{
    Click,
    IAP_Buy,
    IGP_Buy,
    View,
}

namespace Client;

/// <summary>Actions of players in the shop and in popups, for analytics. IAP stands for purchases in the pretend store, IGP for all others.</summary>
public enum UIInteractionAction
{
    Click,
    IAP_Buy,
    IGP_Buy,
    View,
}

namespace Client;

/// <summary>Actions of players on items for sale, for analytics. IAP stands for purchases in the pretend store, IGP for those with gold or gems.</summary>
public enum UIInteractionAction
{
    Click,
    IAP_Buy,
    IGP_Buy,
    View,
}

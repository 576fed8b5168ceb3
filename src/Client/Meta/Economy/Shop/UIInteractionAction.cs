namespace Client;

/// <summary>What a player does with something that is for sale, for the record.</summary>
public enum UIInteractionAction
{
    Click,
    IAP_Buy,
    IGP_Buy,
    View,
}

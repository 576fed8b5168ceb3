namespace QZ.UI.Requests;

/// <summary>What a message of the game is about.</summary>
public enum InboxMessageType
{
    NotSpecified = -1,
    Generic = 0,

    /// <summary>A present: reading it takes it.</summary>
    Popup = 2,
    Offer = 3,
    Store = 4,
    Update = 5,
}

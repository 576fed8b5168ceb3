namespace QZ.UI.Requests;

/// <summary>Kinds of messages in the inbox.</summary>
public enum InboxMessageType
{
    NotSpecified = -1,
    Generic = 0,

    /// <summary>A reward, which the player receives by reading the message.</summary>
    Popup = 2,
    Offer = 3,
    Store = 4,
    Update = 5,
}

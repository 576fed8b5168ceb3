namespace Tarsel.Chat;

/// <summary>The keys of what players send each other.</summary>
public static class ChatConstants
{
    /// <summary>UTC seconds.</summary>
    public const string TimeStampKey = "ts";
    public const string TypeKey = Protocol.ChatCommands.MESSAGE_TYPE;
    public const string MessageKey = "msg";
    public const string SenderIdKey = "sid";
    public const string SenderNameKey = "snm";

    /// <summary>What the sender wears, by slot.</summary>
    public const string SenderAvatarKey = "sav";
    public const string DeeplinkActionKey = "act";
    public const string ResponseKey = "resp";
    public const string OnlineStatusKey = "status";
    public const string ExpiryKey = "expiry";
}

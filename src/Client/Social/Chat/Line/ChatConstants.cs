using Protocol;

namespace Tarsel.Chat;

/// <summary>The keys of what players send each other.</summary>
public static class ChatConstants
{
    /// <summary>UTC seconds.</summary>
    public const string TimeStampKey = ChatCommands.SAID_AT;
    public const string TypeKey = ChatCommands.MESSAGE_TYPE;
    public const string MessageKey = ChatCommands.MESSAGE;
    public const string SenderIdKey = ChatCommands.SENDER;
    public const string SenderNameKey = ChatCommands.SENDER_NAME;

    /// <summary>What the sender wears, by slot.</summary>
    public const string SenderAvatarKey = ChatCommands.SENDER_LOOKS;
    public const string DeeplinkActionKey = "act";
    public const string ResponseKey = ChatCommands.ANSWER;
    public const string OnlineStatusKey = "status";
    public const string ExpiryKey = ChatCommands.EXPIRES;
}

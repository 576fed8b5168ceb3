using Protocol;

namespace Tarsel.Chat;

/// <summary>Keys of the data in a chat message.</summary>
public static class ChatConstants
{
    /// <summary>Time in UTC seconds.</summary>
    public const string TimeStampKey = ChatCommands.SAID_AT;
    public const string TypeKey = ChatCommands.MESSAGE_TYPE;
    public const string MessageKey = ChatCommands.MESSAGE;
    public const string SenderIdKey = ChatCommands.SENDER;
    public const string SenderNameKey = ChatCommands.SENDER_NAME;

    /// <summary>Items that the sender wears, by slot.</summary>
    public const string SenderAvatarKey = ChatCommands.SENDER_LOOKS;
    public const string DeeplinkActionKey = "act";
    public const string ResponseKey = ChatCommands.ANSWER;
    public const string OnlineStatusKey = "status";
    public const string ExpiryKey = ChatCommands.EXPIRES;
}

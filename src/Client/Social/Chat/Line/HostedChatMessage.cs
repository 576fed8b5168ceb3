/*
 * Wraps the key-value payload of one received message and reads its fields on each access instead
 * of copying them out. A text that is absent or of another type comes out as an empty string, so
 * readers need no null checks.
 */
using Client;
using VelMora.Core;

namespace Tarsel.Chat;

/// <summary>A message as received from the chat service.</summary>
public sealed class HostedChatMessage(IReadOnlyDictionary<string, object?> message, string senderId, string channelId, long messageId) : IChatMessage
{
    public long MessageId { get; } = messageId;
    public string ChannelId { get; } = channelId;
    public string SenderId { get; } = senderId;
    public IReadOnlyDictionary<string, object?> Message { get; } = message;
    public string SenderName => Text(ChatConstants.SenderNameKey);
    public string MessageForDisplay => Text(ChatConstants.MessageKey);
    public ChatMessageType Type => (ChatMessageType)VLRequestData.Number(ChatConstants.TypeKey, Message);
    /// <summary>
    /// Without a time in the payload this falls back to the current time, so later reads can give
    /// later values.
    /// </summary>
    public long TimeStamp => Message.ContainsKey(ChatConstants.TimeStampKey) ? VLRequestData.Number(ChatConstants.TimeStampKey, Message)
        : Util.CurrentUTCTimestamp;
    public bool IsSentByMe => VLSDKManager.IsMe(SenderId);
    public Dictionary<string, object?>? SenderAvatarDict => Message.GetValueOrDefault(ChatConstants.SenderAvatarKey) as Dictionary<string, object?>;

    public string Text(string key) => Message.GetValueOrDefault(key) as string ?? "";
}

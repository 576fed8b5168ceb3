/*
 * Keeps no copies: each property reads and writes the wrapped message directly.
 * VLRequestClient.SendRequest relies on this when it fills in the message's DataAsJson after
 * wrapping it, since the request then shows the new text too.
 */
using Api;

namespace VelMora.Core;

/// <summary>Data of a request, stored in the server's message format.</summary>
public sealed class VLProtoRequestData(RequestData message) : VLRequestData
{
    public override string gameId { get => message.GameId; set => message.GameId = value; }
    /// <summary>
    /// The casts carry the number over, so both enums must number their kinds alike.
    /// </summary>
    public override VLRequestType type { get => (VLRequestType)message.Type; set => message.Type = (RequestType)value; }
    public override string senderId { get => message.SenderId; set => message.SenderId = value; }
    public override string receiverId { get => message.ReceiverId; set => message.ReceiverId = value; }
    public override string signature { get => message.Signature; set => message.Signature = value; }
    public override string dataAsJson { get => message.DataAsJson; set => message.DataAsJson = value; }
    public override long Timestamp { get => message.Timestamp; set => message.Timestamp = value; }
}

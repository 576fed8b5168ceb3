using Api;

namespace VelMora.Core;

/// <summary>A request whose data is stored in the server's message format.</summary>
public sealed class VLProtoRequest : VLRequest
{
    public VLProtoRequest(RequestData message) => data = new VLProtoRequestData(message);
}

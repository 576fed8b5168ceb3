using Api;

namespace VelMora.Core;

/// <summary>A request over the server's message.</summary>
public sealed class VLProtoRequest : VLRequest
{
    public VLProtoRequest(RequestData message) => data = new VLProtoRequestData(message);
}

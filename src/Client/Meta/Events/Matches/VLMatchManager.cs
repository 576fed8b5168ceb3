using Grpc.Core;

namespace Client;

/// <summary>Holds the client of the backend's match service.</summary>
public sealed class VLMatchManager
{
    static VLMatchManager? _instance;

    public static VLMatchManager Instance => _instance ??= new VLMatchManager();

    public VLMatchEndClient? Client { get; private set; }

    public void Init(ChannelBase channel) => Client = new VLMatchEndClient(channel);
}

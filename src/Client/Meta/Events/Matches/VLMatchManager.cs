using Grpc.Core;

namespace Client;

/// <summary>Holds the one client of the service of matches.</summary>
public sealed class VLMatchManager
{
    static VLMatchManager? _instance;

    public static VLMatchManager Instance => _instance ??= new VLMatchManager();

    public VLMatchEndClient? Client { get; private set; }

    public void Init(ChannelBase channel) => Client = new VLMatchEndClient(channel);
}

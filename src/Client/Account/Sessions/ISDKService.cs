using Grpc.Core;

namespace Client;

/// <summary>A service client that can be registered and then gets the channel.</summary>
public interface ISDKService
{
    void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate);
}

using Grpc.Core;

namespace Client;

/// <summary>A service client that gets the channel when it is registered.</summary>
public interface ISDKService
{
    void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate);
}

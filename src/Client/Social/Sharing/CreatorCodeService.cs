using Api;
using Grpc.Core;

namespace Client;

/// <summary>Stores in the player's data which creator the player supports.</summary>
public sealed class CreatorCodeService(VLSDK sdk) : GRPCClientBase, ISDKService
{
    public override string ClientId => ServiceIds.CreatorCodeId;

    // There are no calls to set up: the code is sent with the player's data.
    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) { }

    /// <summary>Sets the creator's code; an empty one supports nobody. The returned data contains the code only if the server knows it.</summary>
    public void UpdateCreatorCode(string creatorCode, Action<VLAPIResponse<VLPlayerGame>>? callback)
    {
        if (sdk.CurrPlayerGame is not VLProtoPlayerGame record)
        {
            callback?.Invoke(new VLAPIResponse<VLPlayerGame>(ErrorCode.ServiceUnavailable, ErrorMessages.NO_INTERNET));
            return;
        }
        var changed = new VLProtoPlayerGame(record.GetPlayerGame()) { CreatorCode = creatorCode };
        VLSDKManager.Answer(sdk.Records.UpdatePlayerGame(sdk.PlayerId, VLConstants.ClientGameId, changed), callback);
    }
}

using Api;
using Grpc.Core;

namespace Client;

/// <summary>Writes into the player's record which creator he supports.</summary>
public sealed class CreatorCodeService(VLSDK sdk) : GRPCClientBase, ISDKService
{
    public override string ClientId => ServiceIds.CreatorCodeId;

    // It has no calls of its own: the code travels with the record.
    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) { }

    /// <summary>An empty code supports nobody. The record that comes back has the code only if the server knows it.</summary>
    public void UpdateCreatorCode(string creatorCode, Action<VLAPIResponse<VLPlayerGame>>? callback)
    {
        if (sdk.CurrPlayerGame is not VLProtoPlayerGame record)
        {
            callback?.Invoke(new VLAPIResponse<VLPlayerGame>(ErrorCode.ServiceUnavailable, ErrorMessages.NO_INTERNET));
            return;
        }
        var wish = new VLProtoPlayerGame(record.GetPlayerGame()) { CreatorCode = creatorCode };
        VLSDKManager.Answer(sdk.Records.UpdatePlayerGame(sdk.PlayerId, VLConstants.ClientGameId, wish), callback);
    }
}

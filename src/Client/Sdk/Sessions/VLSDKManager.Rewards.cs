/*
 * Gives the game its waiting rewards, wheels and announcements, filling in the game and the
 * signed-in player by itself. The calls go to the escrow client or to services looked up by id,
 * and their results reach the callback through Answer. Escrow claims first pass through Claim,
 * which fetches the player's record again before the callback hears of the success.
 */
using Api;

namespace Client;

// Rewards that wait, wheels and announcements.
public sealed partial class VLSDKManager
{
    /// <summary>
    /// Looked up by id at each access. The cast throws if a service of another type is registered
    /// there, so the ids must match what the constructor registers.
    /// </summary>
    public IAnnouncementService AnnouncementService => (IAnnouncementService)SDK.GetService(ServiceIds.AnnouncementId)!;
    public ISpinnerRewardService SpinnerService => (ISpinnerRewardService)SDK.GetService(ServiceIds.SpinnerId)!;
    public IOfferPackService OfferPackService => (IOfferPackService)SDK.GetService(ServiceIds.OfferPackId)!;
    public PlayerCrateService PlayerCrateService => (PlayerCrateService)SDK.GetService(ServiceIds.CrateId)!;
    public EscrowManager EscrowManager { get; } = new();

    /// <summary>The signed-in player's messages.</summary>
    public IPlayerInboxService PlayerInboxManager { get; }

    public void GetEscrows(Action<VLAPIResponse<List<EscrowEntry>>>? callback) => Answer(SDK.Escrows.GetEscrows(VLConstants.ClientGameId, PlayerId), callback);
    public void ClaimEscrow(string escrowId, Action<VLAPIResponse<List<Reward>>>? callback) => Answer(Claim(SDK.Escrows.ClaimEscrow(PlayerId, escrowId)), callback);
    public void ClaimEscrows(List<string> escrowIds, Action<VLAPIResponse<List<Reward>>>? callback) => Answer(Claim(SDK.Escrows.ClaimEscrows(PlayerId, escrowIds)), callback);
    /// <summary>
    /// An ad's reward is claimed as an escrow, so itemId has to be an escrow's id.
    /// </summary>
    public void ClaimAdReward(string itemId, Action<VLAPIResponse<List<Reward>>>? callback) => ClaimEscrow(itemId, callback);

    public void RegisterWatchAdRequest(string placementId, Action<VLAPIResponse<EscrowEntry>>? callback) =>
        Answer(SDK.Escrows.RegisterWatchAdrequest(VLConstants.ClientGameId, PlayerId, placementId), callback);

    public void FetchAnnouncement(Action<VLAPIResponse<AnnouncementDetail>>? callback) =>
        Answer(AnnouncementService.FetchAnnouncement(VLConstants.ClientGameId, PlayerId), callback);

    /// <summary>
    /// The service takes the player before the game here, but the game before the player when
    /// claiming. Both are strings, so the compiler won't notice a swap.
    /// </summary>
    public void GetSpinnerRewards(SpinnerType spinnerType, SpinnerSubType subType, Action<VLAPIResponse<SpinnerRewardReply>>? callback) =>
        Answer(SpinnerService.GetSpinnerRewards(PlayerId, VLConstants.ClientGameId, spinnerType, subType), callback);

    public void ClaimSpinnerRewards(SpinnerType spinnerType, IEnumerable<Reward> rewardsToClaim, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
        Answer(SpinnerService.ClaimSpinnerReward(VLConstants.ClientGameId, PlayerId, rewardsToClaim, spinnerType), callback);

    /// <summary>Whoever hears of a claim finds the rewards in the record already.</summary>
    async Task<VLAPIResponse<List<Reward>>> Claim(Task<VLAPIResponse<List<Reward>>> claim)
    {
        var response = await claim;
        // A failed claim leaves nothing new to fetch. The status of the fetch is not looked at:
        // the caller gets the claim's own response.
        if (response.IsSuccess)
            await SDK.Records.GetPlayerGame(PlayerId, VLConstants.ClientGameId);
        return response;
    }
}

using Api;
using static Client.VLSDKManager;

namespace Client;

/// <summary>Operations for held rewards, announcements, spinner wheels and tournaments.</summary>
public static class RewardOperations
{
    extension(VLSDKManager facade)
    {
        public void GetEscrows(Action<VLAPIResponse<List<EscrowEntry>>>? callback) =>
            Answer(facade.SDK.escrowClient.GetEscrows(VLConstants.ClientGameId, PlayerId), callback);
        public void ClaimEscrow(string escrowId, Action<VLAPIResponse<List<Reward>>>? callback) =>
            Answer(facade.Claim(facade.SDK.escrowClient.ClaimEscrow(PlayerId, escrowId)), callback);
        public void ClaimEscrows(List<string> escrowIds, Action<VLAPIResponse<List<Reward>>>? callback) =>
            Answer(facade.Claim(facade.SDK.escrowClient.ClaimEscrows(PlayerId, escrowIds)), callback);

        /// <summary>Does the same as <c>ClaimEscrow</c>: the item id is that of the escrow.</summary>
        public void ClaimAdReward(string itemId, Action<VLAPIResponse<List<Reward>>>? callback) => facade.ClaimEscrow(itemId, callback);

        public void RegisterWatchAdRequest(string placementId, Action<VLAPIResponse<EscrowEntry>>? callback) =>
            Answer(facade.SDK.escrowClient.RegisterWatchAdrequest(VLConstants.ClientGameId, PlayerId, placementId), callback);

        public void FetchAnnouncement(Action<VLAPIResponse<AnnouncementDetail>>? callback) =>
            Answer(facade.AnnouncementService.FetchAnnouncement(VLConstants.ClientGameId, PlayerId), callback);

        public void GetSpinnerRewards(SpinnerType spinnerType, SpinnerSubType subType, Action<VLAPIResponse<SpinnerRewardReply>>? callback) =>
            Answer(facade.SpinnerService.GetSpinnerRewards(PlayerId, VLConstants.ClientGameId, spinnerType, subType), callback);

        public void ClaimSpinnerRewards(SpinnerType spinnerType, IEnumerable<Reward> rewardsToClaim,
            Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
            Answer(facade.SpinnerService.ClaimSpinnerReward(VLConstants.ClientGameId, PlayerId, rewardsToClaim, spinnerType), callback);

        public void ConvertReward(SpinnerType spinnerType, string itemId, Action<VLAPIResponse<ClaimSpinnerRewardReply>>? callback) =>
            Answer(facade.SpinnerService.ConvertReward(VLConstants.ClientGameId, PlayerId, itemId, spinnerType), callback);

        public void GetAvailableTournaments(Action<VLAPIResponse<List<VLTournamentEntry>>>? callback) =>
            Answer(facade.SDK.gameService.GetAvailableTournaments(VLConstants.ClientGameId, PlayerId), callback);

        /// <summary>Fetches a page of a leaderboard. Pages are numbered from 1.</summary>
        /// <param name="delay">Milliseconds to wait before the page is fetched.</param>
        public void FetchLeaderboard(string tournamentId, int pageNum, int numRecords,
            Action<VLAPIResponse<List<VLLeaderboardEntry>>>? callback, int delay = 0) =>
            Answer(facade.SDK.gameService.FetchLeaderboard(VLConstants.ClientGameId, PlayerId, tournamentId, pageNum, numRecords, delay), callback);

        public void FetchLatestLeaderboard(string tournamentId, int pageNum, int numRecords, Action<VLAPIResponse<VLLeaderboardReply>>? callback) =>
            Answer(facade.SDK.gameService.FetchLatestLeaderboard(VLConstants.ClientGameId, tournamentId, PlayerId, pageNum, numRecords), callback);

        /// <summary>
        /// Waits for a claim, then fetches the record, so that it contains the rewards when the callback is called. The record is also fetched if the claim
        /// fails, since perhaps only the reply was lost.
        /// </summary>
        async Task<VLAPIResponse<List<Reward>>> Claim(Task<VLAPIResponse<List<Reward>>> claim)
        {
            var response = await claim;
            await facade.SDK.Records.GetPlayerGame(PlayerId, VLConstants.ClientGameId);
            return response;
        }
    }
}

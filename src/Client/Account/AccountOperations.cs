using Protocol;
using static Client.VLSDKManager;

namespace Client;

/// <summary>Operations for registering, linking, changing and deleting accounts.</summary>
public static class AccountOperations
{
    static long sOTPFetchStart, sOTPFetchEnd;

    extension(VLSDKManager)
    {
        /// <summary>Time at which a sign-in by phone requested its one-time password. No screen sets it at present.</summary>
        public static long OTPFetchStartTime { get => sOTPFetchStart; set => sOTPFetchStart = value; }
        public static long OTPFetchEndTime { get => sOTPFetchEnd; set => sOTPFetchEnd = value; }
        public static long TimeTakenForOTP => sOTPFetchEnd - sOTPFetchStart;
    }

    extension(VLSDKManager facade)
    {
        /// <summary>Signs in the player who belongs to this device. Registers a new player if there is none, or if somebody is already signed in.</summary>
        public void RegisterWithDevice(string displayName, Action<VLRegisterResponse>? callback) =>
            Answer(facade.SDK.Accounts.RegisterWithDeviceId(TarselDeviceInfo.DeviceId, displayName, userName: $"zor-{Guid.NewGuid()}"), callback);

        public void RegisterGuest(string referralCode, Action<VLRegisterResponse>? callback) =>
            Answer(facade.SDK.Accounts.RegisterGuest(referralCode), callback);

        public void RegisterWithPhone(bool isOTPRequired, string phoneNumber, string otp, string playerId,
            string userName, string displayName, Gender gender, Action<VLRegisterResponse>? callback) =>
            Answer(facade.SDK.Accounts.RegisterReferralWithPhone(
                isOTPRequired, playerId, phoneNumber, otp, referralCode: "", userName, displayName, gender), callback);

        /// <summary>Signs in the player who owns a linked account. The callback gets the success, a message and the player.</summary>
        public void RestorePlayer(string profileId, VLProfileType type, Action<bool, string, VLPlayerProfile?>? callback, string proof) =>
            Answer(facade.SDK.Accounts.RestorePlayer(profileId, type, proof),
                response => callback?.Invoke(response.IsSuccess, response.StatusMessage, response.Response));

        public void LinkProfileType(VLProfileType profileType, string playerId, string gameHubId,
            string token, Action<VLRegisterResponse>? callback, string userName, string displayName) =>
            Answer(facade.SDK.Accounts.LinkProfileType(profileType, playerId, gameHubId, token, userName, displayName), callback);

        public void FetchReferralCode(string gameId, string playerId, string? referalCustomData, int purpose, Action<VLAPIResponse<string>>? callback) =>
            Answer(facade.SDK.Accounts.FetchReferralCode(gameId, playerId, referalCustomData ?? "", purpose), callback);

        public void ConsumeReferralCode(string playerId, string referralCode, string referralType, Action<VLAPIResponse<string>>? callback) =>
            Answer(facade.SDK.Accounts.ConsumeReferralCode(playerId, referralCode, referralType), callback);

        public void CheckIfUserNameExists(string userName, Action<VLAPIResponse<bool>>? callback, string playerId = "") =>
            Answer(facade.SDK.Accounts.CheckIfUserNameExists(userName, playerId), callback);

        public void UpdatePlayer(string displayName, string userName, Gender gender, Action<VLAPIResponse<VLPlayerProfile>>? callback) =>
            Answer(facade.SDK.Accounts.UpdatePlayer(displayName, userName, gender), callback);

        /// <summary>Does the same as <c>UpdatePlayer</c>.</summary>
        public void UpdatePlayerGame(string displayName, string userName, Gender gender, Action<VLAPIResponse<VLPlayerProfile>>? callback) =>
            facade.UpdatePlayer(displayName, userName, gender, callback);

        public void UpdateCountry(string country, Action<VLAPIResponse<VLPlayerProfile>>? callback) =>
            Answer(facade.SDK.Accounts.UpdateCountry(country), callback);

        public void SendPushToken(string pushToken)
        {
            facade.SDK.PushToken = pushToken;
            if (pushToken != "")
                Answer(facade.SDK.Accounts.UpdatePushToken(pushToken), callback: null);
        }

        /// <summary>
        /// Looks up the location of this device's IP address at the web service given in the settings. Null if none is set or the request fails.
        /// </summary>
        public async Task<Dictionary<string, object?>?> GetDeviceCountryInfo()
        {
            var address = GameSettingsManager.ConfigDetails.CountrySearchUrl;
            try
            {
                return address == "" ? null : Json.ReadObject(await Web.Http.GetStringAsync(address));
            }
            catch (Exception error) when (WebRoutines.IsFailure(error))
            {
                return null;
            }
        }

        /// <summary>ISO code of the country that this device is in; empty if unknown.</summary>
        public async Task<string> GetDeviceCountryISO() => (await facade.GetDeviceCountryInfo())?.GetValueOrDefault("country") as string ?? "";

        public void DeletePlayer(Action<VLAPIResponse<PlayerDeleteResponse>>? callback) =>
            Answer(facade.SDK.PlayerDeleteService.CreatePlayerDeleteRequest(PlayerId), callback);
        public void GetPlayerDeleteRequest(Action<VLAPIResponse<PlayerDeleteResponse>>? callback) =>
            Answer(facade.SDK.PlayerDeleteService.GetPlayerDeleteRequest(PlayerId), callback);
        public void KeepPlayer(Action<VLAPIResponse<bool>>? callback) => Answer(facade.SDK.PlayerDeleteService.KeepPlayer(PlayerId), callback);

        /// <summary>Seconds left until <see cref="VLSDK.DeletionTime"/>; 0 if there is none, or if it has passed.</summary>
        public long PlayerDeletionDuration =>
            CurrentPlayer is not null && facade.SDK.DeletionTime > 0 ? Math.Max(0, facade.SDK.DeletionTime - ServerTimestamp) : 0;
        public bool IsPlayerDeleted => CurrentPlayer is not null && facade.SDK.IsDeleted;
        public string PlayerSupportTicketId => CurrentPlayer is null ? "" : facade.SDK.SupportTicketId;
    }
}

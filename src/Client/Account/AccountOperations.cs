using Protocol;
using static Client.VLSDKManager;

namespace Client;

/// <summary>How a player gets his account, changes it and ends it.</summary>
public static class AccountOperations
{
    static long sOTPFetchStart, sOTPFetchEnd;

    extension(VLSDKManager)
    {
        /// <summary>For a screen that signs in by phone: when it asked for the one-time password, and when that was there.</summary>
        public static long OTPFetchStartTime { get => sOTPFetchStart; set => sOTPFetchStart = value; }
        public static long OTPFetchEndTime { get => sOTPFetchEnd; set => sOTPFetchEnd = value; }
        public static long TimeTakenForOTP => sOTPFetchEnd - sOTPFetchStart;
    }

    extension(VLSDKManager facade)
    {
        /// <summary>The first start: makes the player of this device.</summary>
        public void RegisterWithDevice(string displayName, Action<VLRegisterResponse>? callback) =>
            Answer(facade.SDK.Accounts.RegisterWithDeviceId(TarselDeviceInfo.DeviceId, displayName, $"zor-{Guid.NewGuid()}"), callback);

        public void RegisterGuest(string referralCode, Action<VLRegisterResponse>? callback) =>
            Answer(facade.SDK.Accounts.RegisterGuest(referralCode), callback);

        public void RegisterWithPhone(bool isOTPRequired, string phoneNumber, string otp, string playerId,
            string userName, string displayName, Gender gender, Action<VLRegisterResponse>? callback) =>
            Answer(facade.SDK.Accounts.RegisterReferralWithPhone(isOTPRequired, playerId, phoneNumber, otp, "", userName, displayName, gender), callback);

        /// <summary>The callback gets the success, a message and the player.</summary>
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

        /// <summary>Changes the profile that goes with the record.</summary>
        public void UpdatePlayerGame(string displayName, string userName, Gender gender, Action<VLAPIResponse<VLPlayerProfile>>? callback) =>
            facade.UpdatePlayer(displayName, userName, gender, callback);

        public void UpdateCountry(string country, Action<VLAPIResponse<VLPlayerProfile>>? callback) =>
            Answer(facade.SDK.Accounts.UpdateCountry(country), callback);

        public void SendPushToken(string pushToken)
        {
            facade.SDK.PushToken = pushToken;
            if (pushToken != "")
                Answer(facade.SDK.Accounts.UpdatePushToken(pushToken), null);
        }

        /// <summary>What the service named in the settings knows about this device's address; null if there is none or it fails.</summary>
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

        /// <summary>The country that this device is in; empty if nobody knows.</summary>
        public async Task<string> GetDeviceCountryISO() => (await facade.GetDeviceCountryInfo())?.GetValueOrDefault("country") as string ?? "";

        public void DeletePlayer(Action<VLAPIResponse<PlayerDeleteResponse>>? callback) =>
            Answer(facade.SDK.PlayerDeleteService.CreatePlayerDeleteRequest(PlayerId), callback);
        public void GetPlayerDeleteRequest(Action<VLAPIResponse<PlayerDeleteResponse>>? callback) =>
            Answer(facade.SDK.PlayerDeleteService.GetPlayerDeleteRequest(PlayerId), callback);
        public void KeepPlayer(Action<VLAPIResponse<bool>>? callback) => Answer(facade.SDK.PlayerDeleteService.KeepPlayer(PlayerId), callback);

        /// <summary>Seconds until the account is gone.</summary>
        public long PlayerDeletionDuration =>
            CurrentPlayer is not null && facade.SDK.DeletionTime > 0 ? Math.Max(0, facade.SDK.DeletionTime - ServerTimestamp) : 0;
        public bool IsPlayerDeleted => CurrentPlayer is not null && facade.SDK.IsDeleted;
        public string PlayerSupportTicketId => CurrentPlayer is null ? "" : facade.SDK.SupportTicketId;
    }
}

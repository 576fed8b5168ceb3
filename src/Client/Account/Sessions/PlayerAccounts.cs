using Api;

namespace Client;

/// <summary>Registers players, links accounts to them, and keeps the profile of the signed-in player up to date.</summary>
public sealed class PlayerAccounts(VLSDK sdk)
{
    /// <summary>Signs in the player who belongs to this device. Registers a new player if there is none, or if somebody is already signed in.</summary>
    public Task<VLRegisterResponse> RegisterWithDeviceId(string deviceId, string name, string userName) =>
        RegisterReferralWithDevice(deviceId, name, userName, referralCode: "");

    public Task<VLRegisterResponse> RegisterReferralWithDevice(string deviceId, string name, string userName, string referralCode) =>
        RegisterDevice(deviceId, new() { UserName = userName, DisplayName = name, ReferralCode = referralCode });

    public Task<VLRegisterResponse> RegisterGuest(string referralCode) =>
        RegisterDevice(TarselDeviceInfo.DeviceId, new() { PushToken = sdk.PushToken, ReferralCode = referralCode, Gender = Api.Gender.Male });

    Task<VLRegisterResponse> RegisterDevice(string deviceId, ProfileRegistration details) =>
        Register(client => client.RegisterDevice(deviceId, token: "", details));

    public Task<VLRegisterResponse> RegisterWithPhone(bool isOTPRequired, string playerId, string phoneNumber, string otp) =>
        RegisterPhone(isOTPRequired, playerId, phoneNumber, otp, new() { Gender = Api.Gender.Male });

    public Task<VLRegisterResponse> RegisterReferralWithPhone(
        bool isOTPRequired, string playerId, string phoneNumber, string otp, string referralCode, string userName, string displayName, Gender gender) =>
        RegisterPhone(isOTPRequired, playerId, phoneNumber, otp, new()
        {
            UserName = userName,
            DisplayName = displayName,
            Gender = (Api.Gender)gender,
            PushToken = sdk.PushToken,
            ReferralCode = referralCode,
        });

    /// <summary>
    /// Links the phone to the signed-in player if they have no phone linked yet, or else registers a player with the phone. Our server accepts neither.
    /// </summary>
    Task<VLRegisterResponse> RegisterPhone(bool isOTPRequired, string playerId, string phoneNumber, string otp, ProfileRegistration details)
    {
        var canLink = playerId != "" && sdk.CurrPlayerProfile is { } profile && !profile.IsProfileIdentityLinked(VLProfileType.PHONE);
        if (canLink)
            return Register(client => client.LinkPhone(isOTPRequired, playerId, phoneNumber, otp, details));
        return Register(client => client.RegisterPhone(isOTPRequired, phoneNumber, otp, details));
    }

    /// <summary>Links a platform's account to a player. The token proves that the account is theirs.</summary>
    public async Task<VLRegisterResponse> LinkProfileType(VLProfileType profileType,
        string playerId, string gameHubId, string token, string userName, string displayName)
    {
        var response = await sdk.playerClient.LinkProfileTypeForPlayer(
            isOTPRequired: false, playerId, (ProfileType)profileType, gameHubId, token, new() { UserName = userName, DisplayName = displayName });
        if (response is { IsSuccess: true, profile: { } profile } && playerId != "" && playerId == sdk.PlayerId)
            SetProfile(profile);
        return response;
    }

    public Task<VLAPIResponse<VLPlayerProfile>> RestorePlayer(string phoneNumber, string otp) => RestorePlayer(phoneNumber, VLProfileType.PHONE, otp);

    /// <summary>Signs in the player who owns a linked account, and fetches the record.</summary>
    public async Task<VLAPIResponse<VLPlayerProfile>> RestorePlayer(string profileId, VLProfileType type, string proof)
    {
        var response = await sdk.playerClient.RestorePlayer((ProfileType)type, profileId, proof);
        if (response is not { IsSuccess: true, profile: { } profile })
        {
            var message = response.errMsg != "" ? response.errMsg : sdk.GetErrorMessage(response.ResponseStatus.Code);
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.UnknownError, message);
        }
        SetProfile(profile);
        OnPlayerLoggedIn(didCreateProfile: false);
        var record = await sdk.Records.RestorePlayerGame(response);
        return new VLAPIResponse<VLPlayerProfile>(record.Status, sdk.GetErrorMessage(record.Status), profile);
    }

    public async Task<VLAPIResponse<string>> FetchReferralCode(string gameId, string playerId, string referalCustomData, int purpose) =>
        await sdk.GetRefusal<string>() ?? await sdk.playerClient.FetchReferralCode(gameId, playerId, referalCustomData, purpose);

    public async Task<VLAPIResponse<string>> ConsumeReferralCode(string playerId, string referralCode, string referralType) =>
        await sdk.GetRefusal<string>() ?? await sdk.playerClient.ConsumeReferralCode(playerId, referralCode, referralType);

    public async Task<VLAPIResponse<bool>> CheckIfUserNameExists(string userName, string playerId) =>
        await sdk.GetOfflineRefusal<bool>() ?? await sdk.playerClient.ValidateUserName(playerId, userName);

    public Task<VLAPIResponse<VLPlayerProfile>> UpdatePlayer(string displayName, string userName, Gender gender) =>
        Update(profile => profile.UpdatePlayer(displayName, userName, gender));

    public Task<VLAPIResponse<VLPlayerProfile>> UpdateCountry(string country) => Update(profile => profile.SetCountry(country));
    public Task<VLAPIResponse<VLPlayerProfile>> UpdatePushToken(string pushToken) => Update(profile => profile.UpdatePushToken(pushToken));

    /// <summary>Changes a copy of the profile and sends it. A change that the server refuses must not stay with the player.</summary>
    async Task<VLAPIResponse<VLPlayerProfile>> Update(Action<VLProtoPlayerProfile> change)
    {
        if (await sdk.GetRefusal<VLPlayerProfile>() is { } refusal)
            return refusal;
        if (sdk.CurrPlayerProfile is not VLProtoPlayerProfile current)
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.InvalidPlayer, ErrorMessages.PLAYER_NOT_REGISTERED);
        var changed = new VLProtoPlayerProfile(current.CurrPlayerProto.Clone());
        change(changed);
        var response = await sdk.playerClient.UpdatePlayer(changed.CurrPlayerProto);
        if (response is { IsSuccess: true, Response: { } profile })
            SetProfile(profile);
        return response;
    }

    /// <summary>
    /// Sets the profile of the signed-in player. If another player was signed in before, releases their objects and deletes their stored data first.
    /// </summary>
    public void SetProfile(VLPlayerProfile profile)
    {
        bool isAnother = sdk.PlayerId != "" && sdk.PlayerId != profile.playerId;
        if (isAnother) PlayerObjects.ReleaseAllAndErase();
        sdk.CurrPlayerProfile = profile;
        if (isAnother) Safely.Call(GameActionManager.SDKActions.OnPlayerChanged, profile);
    }

    public void OnPlayerLoggedIn(bool didCreateProfile) =>
        Safely.Call(GameActionManager.SDKActions.OnPlayerLoggedIn, sdk.PlayerId, sdk.PlayerName, didCreateProfile, sdk.IsTester);

    async Task<VLRegisterResponse> Register(Func<VLPlayerClient, Task<VLRegisterResponse>> call)
    {
        if (await sdk.GetOfflineRefusal<bool>() is { } refusal)
            return new VLRegisterResponse(refusal.Status, refusal.StatusMessage);
        return await OnPlayerRegistered(await call(sdk.playerClient));
    }

    /// <summary>Makes a registered player the signed-in one, and fetches the record. Fails if the registration or the fetch has failed.</summary>
    async Task<VLRegisterResponse> OnPlayerRegistered(VLRegisterResponse response)
    {
        if (response is not { IsSuccess: true, profile: { } profile })
            return response;
        SetProfile(profile);
        // The response goes to VLClientManagedDataManager, so nobody has to wait for it here. A new player has no such data yet.
        if (!response.didCreate)
            sdk.Social.GetClientManagedData(VLConstants.ClientGameId, profile.playerId).Forget();
        OnPlayerLoggedIn(response.didCreate);
        var record = await sdk.Records.RestorePlayerGame(response);
        return new VLRegisterResponse(record.Status, record.StatusMessage, profile, response.referralDataAsJson, response.didCreate, response.Token);
    }
}

/*
 * Wraps the gRPC stub of the player service: a method builds a request, sends it through Send or
 * Ask, and turns the reply into a response with a status. InitChannel must run before calls can
 * use the real channel; until then, and again after Dispose, the stub is bound to NoChannel. The
 * session token is static and so shared by all instances. CreateSession, RegisterProfileType and
 * RestorePlayer replace it on success, and GetHeaderMetaData puts it into the headers that it
 * builds. ReportRegistration tells the OnRegisteredPlayer handler about registrations and
 * restores.
 */
using System.Globalization;
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Client of the player service. Also keeps the session token, which is sent in the headers of calls.</summary>
public sealed class VLPlayerClient : GRPCClientBase, IPlayerDeleteService, ISDKService, IDisposable
{
    /// <summary>
    /// Survives Dispose, which only swaps the stub. A new token counts for headers built after it
    /// was set.
    /// </summary>
    static string _token = "";

    /// <summary>
    /// Bound to NoChannel instead of being null, so that methods can use the stub without a null
    /// check.
    /// </summary>
    Player.PlayerClient playerClient = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.PlayerId;
    public bool IsInitialized { get; private set; }

    public static void SetToken(string token) => _token = token;

    /// <summary>Headers for a call: the session token and this computer's time.</summary>
    public static Metadata GetHeaderMetaData()
    {
        var headers = new Metadata();
        if (_token != "")
            headers.Add("Authorization", "Bearer " + _token);
        headers.Add("ClientTime", Util.CurrentUTCTimestamp.ToString(CultureInfo.InvariantCulture));
        return headers;
    }

    /// <param name="onPlayerGameUpdate">Not used, since each call returns the record that it gets to its caller.</param>
    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate)
    {
        // A second call changes nothing, even with another channel. To change channels, call
        // Dispose first, which resets IsInitialized.
        if (IsInitialized)
            return;
        playerClient = new Player.PlayerClient(channel);
        IsInitialized = true;
    }

    /// <summary>
    /// Returns to the state before InitChannel, which can then be called again. The channel itself
    /// isn't closed here, since it was passed in and other clients may share it.
    /// </summary>
    public void Dispose()
    {
        playerClient = new(NoChannel.Instance);
        IsInitialized = false;
    }

    public Player.PlayerClient GetApiClient() => playerClient;

    /// <summary>Opens a session and keeps its token. The call has no headers, since they could contain the token of an old session.</summary>
    public async Task<SessionReply> CreateSession(string playerId, bool force)
    {
        var (reply, code) = await Ask(playerClient.CreateSessionAsync, new CreateSessionRequest
        {
            PlayerId = playerId,
            DeviceId = TarselDeviceInfo.DeviceId,
            Version = VLConstants.ClientAPIVersion,
            DeviceType = deviceType,
            Force = force,
        }, headers: null);
        // There are two ways to fail. Without a reply, only the code of the call is known; with
        // one, the server's own status decides and goes into the response below.
        if (reply is null)
            return new SessionReply(Failure<VLPlayerProfile>(code));
        // A refused session leaves the earlier token in place.
        if (IsDone(reply.Status))
            SetToken(reply.Token);
        var response = new VLAPIResponse<VLPlayerProfile>(StatusOf(reply), Read(reply.Profile), reply.Token);
        return new SessionReply(response, reply.Token, reply.DataAsJson);
    }

    public Task<VLAPIResponse<bool>> ValidateSession(string playerId) =>
        Send(playerClient.ValidateSessionAsync, new ValidateSessionRequest { PlayerId = playerId }, reply => IsDone(reply.Status));

    /// <summary>Registers or signs in a player, or links an identity to an existing player.</summary>
    public async Task<VLRegisterResponse> RegisterProfileType(ProfileRegistration registration, bool isOTPRequired = false)
    {
        // Checks these types before anything is sent. A phone number with an empty proof passes if
        // isOTPRequired is false and is refused if it is true; an empty ProfileId is refused
        // either way. This refusal returns early, so ReportRegistration doesn't hear of it.
        if (registration.Type is ProfileType.Phone or ProfileType.Email or ProfileType.Facebook)
        {
            bool isProofMissing = isOTPRequired && registration.Proof == "";
            if (isProofMissing || registration.ProfileId == "")
                return new VLRegisterResponse(ErrorCode.PlayerValidatesessionInvalidToken, ErrorMessages.TOKEN_INVALID);
        }
        var (reply, code) = await Ask(playerClient.RegisterProfileAsync, registration.ToRequest(_token, deviceType), GetHeaderMetaData());
        var response = reply is null
            ? new VLRegisterResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE)
            : new VLRegisterResponse(StatusOf(reply), Read(reply.Profile), reply.ReferalDataAsJson, reply.Created, reply.Token, reply.DataAsJson);
        // A PlayerId marks a link. A failed registration without one is reported, a failed link
        // only goes back to the caller, and a successful link is reported and its token replaces
        // the current one.
        bool isRefusedLink = !response.IsSuccess && registration.PlayerId != "";
        // A refused link must not end the session of the player who asked for it.
        if (!isRefusedLink)
            ReportRegistration(response);
        return response;
    }

    /// <summary>Signs in the player who owns an identity.</summary>
    public async Task<VLRegisterResponse> RestorePlayer(ProfileType type, string profileId, string proof)
    {
        var (reply, code) = await Ask(playerClient.RestoreProfileAsync,
            new ProfileRestoreRequest { Type = type, ProfileId = profileId, Proof = proof }, GetHeaderMetaData());
        if (reply is null)
            return new VLRegisterResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var response = new VLRegisterResponse(
            StatusOf(reply), Read(reply.Profile), referralDataAsJson: "", didCreate: false, reply.Token, reply.DataAsJson);
        // Reports success only. After a failed restore the token stays and the handler isn't
        // called, whereas a failed registration without a PlayerId does reach the handler.
        if (response.IsSuccess)
            ReportRegistration(response);
        return response;
    }

    public Task<VLAPIResponse<VLPlayerProfile>> GetPlayer(string playerId) =>
        Send(playerClient.GetPlayerAsync, new GetPlayerRequest { PlayerId = playerId }, reply => Read(reply.Profile));

    public Task<VLAPIResponse<VLPlayerProfile>> UpdatePlayer(PlayerProfile profile) =>
        Send(playerClient.UpdatePlayerAsync, new UpdatePlayerRequest { Profile = profile }, reply => Read(reply.Profile));

    public Task<VLAPIResponse<bool>> ValidateUserName(string playerId, string username) =>
        Send(playerClient.ValidateUsernameAsync, new ValidateUsernameRequest { PlayerId = playerId, Username = username }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> RequestOTP(string receiverId) => RequestOTPAsync(ProfileType.Phone, receiverId, CancellationToken.None);

    /// <summary>Requests a one-time password. The response is true if a password has been sent that the player must enter.</summary>
    public async Task<VLAPIResponse<bool>> RequestOTPAsync(ProfileType type, string receiverId, CancellationToken stop)
    {
        var request = new OtpRequest { OtpReceiverId = receiverId, Type = type };
        // The response is taken from reply.Required, so a success with false means that there is
        // no password to enter. A failure gives false too, so callers must look at the status to
        // tell the two apart.
        var response = await Send(playerClient.GetOtpAsync, request, reply => reply.Required, ifFailed: false, stop);
        // Overwrites the message in every case. Codes without a text of their own, success
        // included, end with an empty message.
        response.StatusMessage = response.Status switch
        {
            ErrorCode.PlayerGetotpSendFailed => ErrorMessages.OTP_FETCH_FAIL,
            ErrorCode.UnknownError or ErrorCode.ServiceUnavailable => ErrorMessages.GENERIC_ERROR_MESSAGE,
            _ => "",
        };
        return response;
    }

    public Task<VLAPIResponse<string>> FetchReferralCode(string gameId, string playerId, string referalCustomData, int purpose) =>
        Send(playerClient.GenerateReferalCodeAsync,
            new ReferalCodeRequest
            {
                GameId = gameId,
                PlayerId = playerId,
                ReferralDataAsJson = referalCustomData,
                Purpose = purpose,
            }, reply => reply.ReferralCode);

    public Task<VLAPIResponse<string>> ConsumeReferralCode(string playerId, string referralCode, string referralType) =>
        Send(playerClient.ConsumeReferalCodeAsync,
            new ConsumeCodeRequest { PlayerId = playerId, ReferralCode = referralCode, ReferralType = referralType }, reply => reply.ReferralDataAsJson);

    public Task<VLAPIResponse<VLPlayerGame>> RegisterForGame(string playerId, string gameId, PlayerGame? seed)
    {
        // Stamps the caller's own object, not a copy. A null seed registers the player without a
        // starting record.
        if (seed is not null)
            seed.Version = VLConstants.ClientAPIVersion;
        return Send(playerClient.RegisterForGameAsync, new GameRegistrationRequest { GameId = gameId, PlayerId = playerId, PlayerForGame = seed },
            reply => Read(reply.PlayerForGame, reply.PlayerGameEncrypted, reply.DataAsJson));
    }

    /// <summary>
    /// Read gives null if the reply has no record, so callers must check the response as well as
    /// the status.
    /// </summary>
    public Task<VLAPIResponse<VLPlayerGame>> GetPlayerGame(string playerId, string gameId) =>
        Send(playerClient.GetPlayerForGameAsync, new GetPlayerForGameRequest { GameId = gameId, PlayerId = playerId },
            reply => Read(reply.PlayerForGame, reply.PlayerGameEncrypted));

    public Task<VLAPIResponse<VLPlayerGame>> UpdatePlayerGame(string playerId, PlayerGame record) =>
        Send(playerClient.UpdatePlayerForGameAsync, new UpdatePlayerForGameRequest { PlayerId = playerId, PlayerForGame = record },
            reply => Read(reply.PlayerForGame, reply.PlayerGameEncrypted));

    public Task<VLAPIResponse<List<VLPlayerProfile>>> SearchPlayers(
        string playerId, string searchTerm, VLSearchType searchType, int pageNumber, int recordsPerPage, CancellationToken token, string gameId)
    {
        // An empty gameId stands for this game. The cast copies the number of the search type, so
        // VLSearchType must keep the same values as the generated enum.
        var request = new SearchPlayersRequest
        {
            PlayerId = playerId,
            GameId = gameId == "" ? VLConstants.ClientGameId : gameId,
            Type = (SearchPlayersRequest.Types.SearchType)searchType,
            SearchTerm = searchTerm,
            PageNumber = pageNumber,
            RecordsPerPage = recordsPerPage,
        };
        return Send(playerClient.SearchPlayersAsync, request, ReadPlayers, ifFailed: null, token);

        List<VLPlayerProfile> ReadPlayers(SearchPlayersReply reply) => [.. reply.Players.Select(player => ReadFoundPlayer(player, reply.PlayerGames))];
    }

    public Task<VLAPIResponse<string>> GetClientManagedData(string gameId, string playerId) =>
        Send(playerClient.GetClientManagedPlayerAsync,
            new GetClientManagedPlayerRequest { GameId = gameId, PlayerId = playerId }, reply => reply.ClientDataAsJson);

    public Task<VLAPIResponse<bool>> UpdateClientManagedData(string gameId, string playerId, string jsonData) =>
        Send(playerClient.UpdateClientManagedPlayerAsync,
            new UpdateClientManagedPlayerRequest { GameId = gameId, PlayerId = playerId, ClientDataAsJson = jsonData }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>> DescribePlayers(
        string gameId, string playerId, int purpose, IEnumerable<string> players, IReadOnlyDictionary<string, object?>? context)
    {
        var request = new DescribePlayersRequest { GameId = gameId, PlayerId = playerId, Purpose = purpose, PlayerIds = { players } };
        // A map can't take null, so a missing context adds an empty dictionary.
        request.Context.Add(VLProtoValue.ToValueDictionary(context) ?? []);
        return Send(playerClient.DescribePlayersAsync, request,
            reply => reply.Descriptions.ToDictionary(entry => entry.Key, entry => new VLPlayerDescriptions(entry.Value)));
    }

    public Task<VLAPIResponse<bool>> SyncContacts(string playerId, IEnumerable<Contact> contacts, bool isNew, CancellationToken token) =>
        Send(playerClient.SyncContactsAsync, new SyncContactsRequest { PlayerId = playerId, Contacts = { contacts }, IsNew = isNew },
            reply => IsDone(reply.Status), ifFailed: false, token);

    public Task<VLAPIResponse<bool>> ReportPlayer(string gameId, string playerId, string userId, IEnumerable<ReportReason> reasons, string message) =>
        Send(playerClient.ReportPlayerAsync,
            new ReportPlayerRequest
            {
                GameId = gameId,
                PlayerId = playerId,
                UserId = userId,
                Reasons = { reasons },
                Message = message,
            }, reply => IsDone(reply.Status));

    /// <summary>
    /// Gives null unless the reply's status is a success, so that the expiry time and ticket of a
    /// refused reply aren't taken for real ones.
    /// </summary>
    public Task<VLAPIResponse<PlayerDeleteResponse>> GetPlayerDeleteRequest(string playerId) =>
        Send(playerClient.GetPlayerDeleteAsync, new GetPlayerDeleteRequest { PlayerId = playerId },
            reply => IsDone(reply.Status) ? new PlayerDeleteResponse(reply.IsDeleted, reply.ExpiryTime, reply.TicketId) : null);

    /// <summary>
    /// An accepted request counts as deleted, so the flag is set to true here, while
    /// GetPlayerDeleteRequest takes it from the reply.
    /// </summary>
    public Task<VLAPIResponse<PlayerDeleteResponse>> CreatePlayerDeleteRequest(string playerId) =>
        Send(playerClient.CreatePlayerDeleteAsync, new CreatePlayerDeleteRequest { PlayerId = playerId, DeviceType = deviceType },
            reply => IsDone(reply.Status) ? new PlayerDeleteResponse(isDeleted: true, reply.ExpiryTime, reply.TicketId) : null);

    public Task<VLAPIResponse<bool>> KeepPlayer(string playerId) =>
        Send(playerClient.KeepPlayerAsync, new KeepPlayerRequest { PlayerId = playerId }, reply => IsDone(reply.Status));

    /// <summary>Reports a registration to the session manager, before the caller gets the response. If it succeeded, also keeps its token.</summary>
    static void ReportRegistration(VLRegisterResponse response)
    {
        // The token is kept before the handler runs, so calls that the handler makes can already
        // carry the new one. The handler also gets failures from RegisterProfileType and has to
        // check the status.
        if (response.IsSuccess)
            SetToken(response.Token);
        Safely.Call(GameActionManager.SDKActions.OnRegisteredPlayer, response);
    }

    /// <summary>
    /// Generated classes leave a message field null if the server didn't send it, and that null is
    /// passed on instead of being wrapped.
    /// </summary>
    static VLPlayerProfile? Read(PlayerProfile? profile) => profile is null ? null : new VLProtoPlayerProfile(profile);

    /// <summary>
    /// The plain record decides: without it the result is null, even if an encrypted one came
    /// along.
    /// </summary>
    static VLPlayerGame? Read(PlayerGame? record, PlayerGameEncrypted? encrypted, string? customData = null) =>
        record is null ? null : new VLProtoPlayerGame(record, encrypted, customData);

    static VLPlayerProfile ReadFoundPlayer(PlayerProfile player, IEnumerable<PlayerGame> records)
    {
        var profile = new VLProtoPlayerProfile(player);
        profile.IsFriend = profile.friend?.IsFriend ?? false;
        // The phone number comes from the local contacts, not from the search reply. For a player
        // who isn't among them, none is set here.
        if (VLFriendManager.Instance.GetContactWithPlayerId(player.PlayerId) is { } contact)
            profile.SetPhoneNumber(contact.phoneNumber);
        // Takes the first record with the player's id. If players A and B are found but the reply
        // only has a record for B, A is returned without game details.
        if (records.FirstOrDefault(record => record.PlayerId == player.PlayerId) is { } game)
            profile.SetGameDetails(new VLProtoPlayerGame(game));
        return profile;
    }
}

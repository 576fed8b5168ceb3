/*
 * Answers the calls about accounts, profiles, game records and items by handing them to the
 * injected classes, and keeps no state of its own. What the methods here decide is how the caller
 * is admitted: calls.OfAnyone needs no session and supplies the store, calls.OfPlayer requires a
 * signed-in player, and calls.InGame also supplies that player's game record. A player id passed
 * to the last two is compared with the caller's, while an empty one leaves it to the session to
 * tell who calls. Registering and restoring also consult door, which is asked for permission and
 * told what to count.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>The calls for accounts, game records and single items.</summary>
public sealed class PlayerService(
    Calls calls, Registration registration, Records records, Players players, Referrals referrals, ItemDesk items, Doorkeeper door) : Player.PlayerBase
{
    public override Task<ValidateUsernameReply> ValidateUsername(ValidateUsernameRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, store => registration.CheckName(store, request));

    public override Task<ProfileRegistrationReply> RegisterProfile(ProfileRegistrationRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, store =>
        {
            // Register comes before the limit, because only its reply tells whether an account was
            // created. If Created is false, the reply goes back as it is, and the limit is neither
            // checked nor used up.
            var reply = registration.Register(store, request, Calls.TokenOf(context));
            if (!reply.Created)
                return reply;
            // The limit is for new accounts only. If the call is refused, the account isn't saved.
            if (!door.LetsRegister(context))
                return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.ServiceUnavailable);
            // Reached only when the registration is let through, so a refused attempt isn't
            // counted.
            door.CountRegistration(context);
            return reply;
        });

    public override Task<ProfileRestoreReply> RestoreProfile(ProfileRestoreRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, store =>
        {
            // Asked before Restore, so that no further proof is examined once the caller is shut
            // out. The client gets the same code as for a wrong proof, but this refusal isn't
            // counted as another one.
            if (!door.LetsProve(context))
                return Calls.ReplyWith<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileProofValidationFailed);
            var reply = registration.Restore(store, request, Calls.TokenOf(context));
            // Only a wrong proof is counted, not a success or another failure. Status may still be
            // unset here, and then nothing is counted.
            if (reply.Status?.Code == ErrorCode.PlayerRestoreprofileProofValidationFailed)
                door.CountWrongProof(context);
            return reply;
        });

    /// <summary>Says that no one-time code is required.</summary>
    public override Task<OtpReply> GetOtp(OtpRequest request, ServerCallContext context) => calls.OfAnyone(context, _ => new OtpReply());

    /// <summary>
    /// Open to anyone, since the caller has no session yet. OpenSession gets no token, unlike
    /// Register and Restore, so it has to tell from the request who is calling.
    /// </summary>
    public override Task<CreateSessionReply> CreateSession(CreateSessionRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, store => registration.OpenSession(store, request));

    /// <summary>
    /// Uses OfAnyone, because OfPlayer throws if the caller isn't signed in, and CheckSession could
    /// then not give its own answer about the session.
    /// </summary>
    public override Task<ValidateSessionReply> ValidateSession(ValidateSessionRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, store => registration.CheckSession(store, Calls.TokenOf(context), request.PlayerId));

    public override Task<GameRegistrationReply> RegisterForGame(GameRegistrationRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => records.Begin(call, request));

    /// <summary>Returns the profile of the player whom the request names. Players may ask for others, so the id isn't compared with the caller's.</summary>
    public override Task<GetPlayerReply> GetPlayer(GetPlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, playerId: "", call => players.Profile(call, request.PlayerId));

    /// <summary>
    /// Profile is null if the client leaves it out. The id is then empty, so it isn't compared with
    /// the caller's, and players.Update gets the null and has to deal with it.
    /// </summary>
    public override Task<UpdatePlayerReply> UpdatePlayer(UpdatePlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.Profile?.PlayerId ?? "", call => players.Update(call, request.Profile));

    /// <summary>Returns the game record of the player whom the request names. As in <see cref="GetPlayer"/>, the id isn't compared with the caller's.</summary>
    public override Task<GetPlayerForGameReply> GetPlayerForGame(GetPlayerForGameRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, playerId: "", call => records.Read(call, request.PlayerId));

    /// <summary>
    /// Unlike in GetPlayerForGame, the id is passed on and compared with the caller's: players may
    /// read the records of others, but an update is made in their own name.
    /// </summary>
    public override Task<UpdatePlayerForGameReply> UpdatePlayerForGame(UpdatePlayerForGameRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => records.Update(call, request.PlayerForGame));

    public override Task<SearchPlayersReply> SearchPlayers(SearchPlayersRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => players.Search(call, request));

    public override Task<DescribePlayersReply> DescribePlayers(DescribePlayersRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => players.Describe(call, request));

    public override Task<GetClientManagedPlayerReply> GetClientManagedPlayer(GetClientManagedPlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, Players.ReadDocument);

    public override Task<UpdateClientManagedPlayerReply> UpdateClientManagedPlayer(UpdateClientManagedPlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => Players.KeepDocument(call, request.ClientDataAsJson));

    public override Task<ReferalCodeReply> GenerateReferalCode(ReferalCodeRequest request, ServerCallContext context) =>
        calls.InGame<ReferalCodeReply>(context, request.PlayerId, (call, game) => new() { ReferralCode = Referrals.CodeOf(call.Account, game) });

    public override Task<ConsumeCodeReply> ConsumeReferalCode(ConsumeCodeRequest request, ServerCallContext context) =>
        calls.InGame<ConsumeCodeReply>(context, request.PlayerId, (call, game) => referrals.Consume(call, game, request));

    /// <summary>Ignores the contacts, since the server doesn't look for friends among them.</summary>
    public override Task<SyncContactsReply> SyncContacts(SyncContactsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new SyncContactsReply());

    public override Task<ReportPlayerReply> ReportPlayer(ReportPlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => players.Report(call, request));

    public override Task<CreatePlayerDeleteReply> CreatePlayerDelete(CreatePlayerDeleteRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, registration.AskForDeletion);

    /// <summary>
    /// Reads the state of a deletion request from the account. DeleteAt is 0 while there is none,
    /// which gives IsDeleted false and ExpiryTime 0. With a positive DeleteAt, IsDeleted is true
    /// although the account still exists and can make this call.
    /// </summary>
    public override Task<GetPlayerDeleteReply> GetPlayerDelete(GetPlayerDeleteRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => new GetPlayerDeleteReply
        {
            TicketId = call.Account.DeleteTicket,
            // To clients, the account counts as deleted from the request on.
            IsDeleted = call.Account.DeleteAt > 0,
            ExpiryTime = call.Account.DeleteAt,
        });

    public override Task<KeepPlayerReply> KeepPlayer(KeepPlayerRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, Registration.Stay);

    public override Task<ClaimItemReply> ClaimItem(ClaimItemRequest request, ServerCallContext context) =>
        calls.InGame<ClaimItemReply>(context, request.PlayerId, (call, game) => items.Claim(call, game, request));

    public override Task<UnlockItemReply> UnlockItem(UnlockItemRequest request, ServerCallContext context) =>
        calls.InGame<UnlockItemReply>(context, request.PlayerId, (call, game) => items.Unlock(call, game, request));

    /// <summary>
    /// Only reads the game record. A player who has claimed nothing gets an empty list, not an
    /// error.
    /// </summary>
    public override Task<GetLevelProgressionRewardStatusReply> GetLevelProgressionRewardStatus(
        GetLevelProgressionRewardStatusRequest request, ServerCallContext context) =>
        calls.InGame<GetLevelProgressionRewardStatusReply>(context, request.PlayerId, (_, game) => new() { ClaimedRewards = { game.ClaimedLevelRewards } });

    public override Task<SellItemReply> SellItem(SellItemRequest request, ServerCallContext context) =>
        calls.InGame<SellItemReply>(context, request.PlayerId, (call, game) => items.Sell(call, game, request));

    /// <summary>
    /// Not to be confused with ConvertReward in SpinnerService, which hands out a replacement
    /// through Spinner.TakeReplacement. This call goes to items.Trade, so a change to one doesn't
    /// affect the other.
    /// </summary>
    public override Task<ConvertRewardReplyV2> ConvertRewardV2(ConvertRewardRequestV2 request, ServerCallContext context) =>
        calls.InGame<ConvertRewardReplyV2>(context, request.PlayerId, (call, game) => items.Trade(call, game, request));

    public override Task<GetPlayerCrateReply> GetPlayerCrate(GetPlayerCrateRequest request, ServerCallContext context) =>
        calls.InGame<GetPlayerCrateReply>(context, request.PlayerId, (call, game) => items.CratesOf(call, game));

    /// <summary>Refused, since clients claim their items one by one.</summary>
    public override Task<ClaimItemsReply> ClaimItems(ClaimItemsRequest request, ServerCallContext context) =>
        calls.Refused<ClaimItemsReply>(context);

    // The next two calls are only made by other servers. The rooms of this server don't need them.
    public override Task<ChargeWalletReply> ChargeWallet(ChargeWalletRequest request, ServerCallContext context) =>
        calls.Refused<ChargeWalletReply>(context);

    /// <summary>Refused without asking for a session, which the caller would only get from this call.</summary>
    public override Task<CreateSystemSessionReply> CreateSystemSession(CreateSystemSessionRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => Calls.ReplyWith<CreateSystemSessionReply>(ErrorCode.ServiceUnavailable));
}

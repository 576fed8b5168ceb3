/*
 * Carries what the rooms ask and report to the account store, and gives them players as RoomPlayer
 * records. Questions, chat and invitations run as transactions through store.RunAsync, while
 * reports about matches go through Change, which hands each player's game record to Matches. A
 * room signs a player in first and then passes the resulting RoomPlayer to AdmitAsync, which needs
 * its device. The reports of a match may arrive late or twice, since Matches begins a match it
 * doesn't know and ignores an end it has already answered. The class keeps no state of its own,
 * and its events are those of the store.
 */
using Protocol;

namespace Server;

/// <summary>Gives the rooms access to the players' accounts, without ever making a room wait for the store.</summary>
public sealed class RoomAccounts(
    AccountStore store, ServerClock clock, Upkeep upkeep, BotAccounts bots, Events events, Matches matches, Bans bans, VoiceTokens voices) : IAccounts
{
    public Task<RoomPlayer?> SignInAsync(string sessionToken) => store.RunAsync(transaction =>
    {
        // An account without a game record is refused just like a banned player or an unknown
        // session, since Describe gives null for it.
        if (bans.Admit(transaction, sessionToken) is not { } id || Describe(transaction.Find(id)) is not { } player)
            return null;
        return player with { Device = Sessions.DeviceOf(transaction, sessionToken)! };
    });

    public async Task<RoomPlayer?> SignInToVoiceAsync(string voiceToken)
    {
        // A voice token stands in for the session here, so the device comes from the token and not
        // from Sessions.
        if (voices.Take(voiceToken) is not (var id, var device))
            return null;
        return await FindAsync(id) is { } player ? player with { Device = device } : null;
    }

    /// <summary>
    /// Bots are looked up only if the store has no account with this id. The result carries no
    /// device, unlike that of a sign-in.
    /// </summary>
    public Task<RoomPlayer?> FindAsync(string playerId) => store.RunAsync(transaction => Describe(transaction.Find(playerId) ?? bots.Find(playerId)));

    public Task<IReadOnlyList<RoomPlayer>> GetBotsAsync() =>
        Task.FromResult<IReadOnlyList<RoomPlayer>>([.. bots.All.Select(Describe).OfType<RoomPlayer>()]);

    public Task<Admission> AdmitAsync(RoomPlayer player, string eventId) => store.RunAsync(transaction =>
    {
        // Checks the device as well as the player, because a ban with Devices set also covers
        // others who play on the same device.
        if (bans.Check(transaction, player.Id, player.Device) != Api.ErrorCode.Success)
            return Admission.Banned;
        // Only stored accounts can be admitted: a bot's id, or an account without a game record,
        // gives Closed.
        return transaction.Find(player.Id) is { Game: { } game } account ? events.Admit(account, game, eventId, clock.UtcSeconds) : Admission.Closed;
    });

    public async Task<IReadOnlyList<string>> MatchStartedAsync(MatchStart match)
    {
        // The transaction may have to be repeated, so an id may also have to be removed again.
        HashSet<string> unpaid = [];
        // The last run of the transaction decides. If the fee is 100 and the player has 90 coins
        // in the first run, the id is added; if a repeated run finds 120, Enter returns true and
        // the id is removed. Players without an account or game record are skipped, so they aren't
        // reported as unpaid.
        await Change(match.PlayerIds, (id, game, now) =>
        {
            if (matches.Enter(game, match, now))
                unpaid.Remove(id);
            else
                unpaid.Add(id);
        });
        return [.. unpaid];
    }

    /// <summary>
    /// Only notes the outcome. The player is paid when the match ends or is broken off.
    /// </summary>
    public Task PlayerEliminatedAsync(MatchOutcome outcome) => Change([outcome.PlayerId], (_, game, now) => Matches.NoteElimination(game, outcome, now));

    public Task MatchEndedAsync(MatchOutcome outcome) => Change([outcome.PlayerId], (_, game, now) => matches.End(game, outcome, now));

    /// <summary>
    /// No match is named, so this ends every unfinished match of these players.
    /// </summary>
    public Task MatchBrokenOffAsync(IReadOnlyList<string> playerIds) => Change(playerIds, (_, game, now) => matches.BreakOff(game, now));

    public event Action<string, string>? SignedInOnlyOn
    {
        add => store.SignedInOnlyOn += value;
        remove => store.SignedInOnlyOn -= value;
    }

    public event TiesChangedHandler? TiesChanged
    {
        add => store.TiesChanged += value;
        remove => store.TiesChanged -= value;
    }

    public event Action<string>? Poked
    {
        add => store.Poked += value;
        remove => store.Poked -= value;
    }

    public event Action<string, long>? LineForgotten
    {
        add => store.LineForgotten += value;
        remove => store.LineForgotten -= value;
    }

    public Task<string> InviteAsync(string bot, string playerId, string room, string link) =>
        store.RunAsync(transaction => Requests.Invite(transaction, bot, playerId, room, link, clock.UtcSeconds));

    public Task SettleInvitationAsync(string bot, string signature) =>
        store.RunAsync(transaction => Requests.Settle(transaction, bot, signature));

    public Task<IReadOnlyList<(string Bot, string Signature)>> LetBotsAnswerAsync(string playerId) =>
        store.RunAsync(transaction => Requests.LetBotsAnswer(transaction, playerId, clock.UtcSeconds));

    public Task<IReadOnlyDictionary<string, long>> GetBotsLastSeenAsync() => store.RunAsync(LastSeen.Read);
    public Task SaveBotsLastSeenAsync(IReadOnlyDictionary<string, long> seen) => store.RunAsync(transaction => LastSeen.Keep(transaction, seen));

    public Task<IReadOnlyDictionary<string, KeptParty>> PartiesAsync() => store.RunAsync(KeptParties.Read);
    public Task KeepPartyAsync(string code, KeptParty? party) => store.RunAsync(transaction => KeptParties.Keep(transaction, code, party));

    public Task<ChatTies> TiesOfAsync(string playerId) => store.RunAsync(transaction => Friendships.TiesOf(transaction, playerId));
    public Task<IReadOnlyList<ChatLine>> LinesOfAsync(string channel) => store.RunAsync(transaction => ChatLines.Of(transaction, channel));

    public Task<ChatLine?> KeepAsync(string channel, KeyValues message, string writer) => store.RunAsync(transaction =>
    {
        // The sender's name and outfit may have changed since they signed in to the chat.
        if (DescribePublicPart(transaction.Read(message.GetText(ChatCommands.SENDER) ?? "")) is { } sender)
            ChatLine.Sign(message, sender);
        // The line is stored before the writer's limit is checked, so refusing it depends on the
        // rollback below. Signing has to come earlier still, or the line would be stored with the
        // old name and outfit.
        var line = ChatLines.Keep(transaction, channel, message, writer);
        // If a bot has sent the message, the writer is the player whom it answers.
        if (transaction.Read(writer) is not { } account)
            return line;
        // If the writer has too much stored, this deletes old chat messages.
        transaction.MakeRoomFor(account);
        // Null rolls the transaction back, so that the message isn't stored.
        return transaction.HasWrittenTooMuch(account) ? null : line;
    }, keep: line => line is not null);

    /// <summary>Changes the game records of players. On a full disk, waits until there is space, since nobody would ask for the change again.</summary>
    Task Change(IEnumerable<string> playerIds, Action<string, GameRecord, long> change) =>
        store.RunWhenThereIsRoom(transaction =>
        {
            // Ids without a stored account, such as those of bots, are skipped without an error.
            foreach (var account in playerIds.Select(transaction.Find).OfType<Account>())
            {
                // Runs before the game record is read, so that the change works on the record as
                // upkeep leaves it.
                upkeep.BringUpToDate(account, clock.UtcSeconds);
                if (account.Game is { } game)
                    change(account.Id, game, clock.UtcSeconds);
            }
            // Nobody uses this result, but the store only runs functions that return one.
            return true;
        });

    static RoomPlayer? Describe(Account? account)
    {
        if (account?.Game is not { } game)
            return null;
        // Can't be null, since the same check for a game record has just passed. Wallet and mods
        // are added only here, which keeps them out of the description that signs chat lines.
        return DescribePublicPart(account)! with
        {
            Wallet = game.Wallet,
            Mods = [.. game.Mods.Select(mod => new RoomPlayerMod(mod.Item, mod.AppliedTo, mod.Quantity))],
        };
    }

    /// <summary>
    /// Takes the interface so that it also serves accounts that a transaction has only read, as for
    /// chat.
    /// </summary>
    static RoomPlayer? DescribePublicPart(ISeenAccount? account)
    {
        if (account?.Game is not { } game)
            return null;
        return new RoomPlayer
        {
            Id = account.Id,
            ShortId = account.ShortId,
            Name = account.DisplayName,
            Country = account.Country,
            Equipped = game.Equipped,
            Owned = game.Owned.ToHashSet(),
            Statistics = game.Statistics,
            CustomInfo = game.CustomInfo,
        };
    }
}

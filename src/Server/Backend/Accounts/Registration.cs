using System.Text.RegularExpressions;
using Api;
using Protocol;

namespace Server;

/// <summary>How players come in: a new one from a new device, a known one by his device, one with a platform account from anywhere.</summary>
public sealed partial class Registration(
    PlayerRules rules, AccountRules limits, TextLimits texts, GameContent content, ServerClock clock, Random chance, Bans bans, HostAccount host)
{
    /// <summary>Seconds after which an account with which nobody has played goes away.</summary>
    const int kUnusedFor = 30 * 24 * 3600;

    IReadOnlyList<string> _unused = [];

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex UsernamePattern();

    public ValidateUsernameReply CheckName(StoreTransaction store, ValidateUsernameRequest request) =>
        Calls.Refuse<ValidateUsernameReply>(
            !UsernamePattern().IsMatch(request.Username) ? ErrorCode.PlayerValdateusernameInvalidName :
            IsTaken(store, request.Username, request.PlayerId) ? ErrorCode.PlayerValdateusernameNonuniqueName : ErrorCode.Success);

    public ProfileRegistrationReply Register(StoreTransaction store, ProfileRegistrationRequest request, string token)
    {
        if (request.ProfileId == "")
            return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileMissingIdentity);
        if (token == "")
            token = request.AuthToken;
        if (request.PlayerId != "")
            return Link(store, request, token);
        return Identities.IsDevice(request.Type)
            ? RegisterDevice(store, request, token)
            : Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileInvalidIdentity);
    }

    /// <summary>Gives a device the player who owns a platform account; the account has to be proven.</summary>
    public ProfileRestoreReply Restore(StoreTransaction store, ProfileRestoreRequest request, string token)
    {
        if (!Identities.IsPlatform(request.Type) || !Identities.IsProven(store, request.Type, request.ProfileId, request.Proof))
            return Calls.Refuse<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileProofValidationFailed);
        if (Identities.OwnerOf(store, request.Type, request.ProfileId) is not { } owner || store.Find(owner) is not { } account)
            return Calls.Refuse<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileNotRestorable);
        GiveTimeToStay(account);
        if (IsGone(account))
            return Calls.Refuse<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileNotRestorable);
        var device = request.DeviceId != "" ? Secrets.Hash(request.DeviceId) : Sessions.DeviceOf(store, token);
        if (device is null)
            return Calls.Refuse<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileSessionFailed);
        if (bans.Check(store, account.Id, device) != ErrorCode.Success)
            return Calls.Refuse<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileBannedDevice);
        Identities.Assign(store, ProfileType.AndroidDevice, device, account.Id);
        return new ProfileRestoreReply
        {
            Profile = PlayerMessages.OwnProfile(account, store),
            Token = SignIn(store, account, device),
        };
    }

    public CreateSessionReply OpenSession(StoreTransaction store, CreateSessionRequest request)
    {
        // Player ids are public: only a device that this player has used before may open his session, `force` or not.
        var device = Secrets.Hash(request.DeviceId);
        var isBound = Sessions.IsBound(store, request.PlayerId, device);
        if ((isBound ? request.PlayerId : host.Find(store, device, request.PlayerId)) is not { } playerId)
            return Calls.Refuse<CreateSessionReply>(ErrorCode.InvalidPlayer);
        if (IsLost(store, playerId))
            return Calls.Refuse<CreateSessionReply>(ErrorCode.PlayerRegisterprofileNotRestorable);
        if (store.Find(playerId) is not { } account)
            return Calls.Refuse<CreateSessionReply>(ErrorCode.InvalidPlayer);
        GiveTimeToStay(account);
        if (IsGone(account))
            return Calls.Refuse<CreateSessionReply>(ErrorCode.InvalidPlayer);
        if (bans.Check(store, account.Id, device) is var ban and not ErrorCode.Success)
            return Calls.Refuse<CreateSessionReply>(ban);
        // What holds the session of a host who is found again may be his own computer, by the id that it had before.
        if (isBound && !request.Force && Sessions.IsHeldElsewhere(store, account.Id, device))
            return Calls.Refuse<CreateSessionReply>(ErrorCode.PlayerCreatesessionSessionMismatch);
        if (!isBound)
            Identities.Assign(store, ProfileType.AndroidDevice, device, account.Id);
        return new CreateSessionReply
        {
            Profile = PlayerMessages.OwnProfile(account, store),
            Token = SignIn(store, account, device),
        };
    }

    public ValidateSessionReply CheckSession(StoreTransaction store, string token, string playerId) => Calls.Refuse<ValidateSessionReply>(
        Sessions.Check(store, token, playerId) is var fault and not ErrorCode.Success ? fault : bans.Check(store, playerId, Sessions.DeviceOf(store, token)!));

    public CreatePlayerDeleteReply AskForDeletion(PlayerCall call)
    {
        if (call.Account.DeleteAt == 0)
        {
            call.Account.DeleteAt = call.Now + rules.DeletionWaits;
            call.Account.DeleteTicket = "DEL-" + Secrets.NewShortId();
        }
        return new CreatePlayerDeleteReply { TicketId = call.Account.DeleteTicket, ExpiryTime = call.Account.DeleteAt };
    }

    /// <summary>He may not have asked himself, but somebody who had his key.</summary>
    public static KeepPlayerReply Stay(PlayerCall call)
    {
        (call.Account.DeleteAt, call.Account.DeleteTicket, call.Account.HadTimeToStay) = (0, "", false);
        return new KeepPlayerReply();
    }

    /// <summary>Erases accounts whose players left and did not come back in time.</summary>
    public bool EraseLeft(StoreTransaction store)
    {
        foreach (var account in store.Query($"SELECT id FROM accounts WHERE json_extract({StoreTransaction.kData}, '$.DeleteAt') > 0",
            row => row.GetString(0)).Select(store.Find).OfType<Account>())
        {
            GiveTimeToStay(account);
            if (IsGone(account))
                store.Erase(account);
        }
        return true;
    }

    /// <summary>
    /// Accounts with which nobody has ever played, though weeks have gone by since somebody last came in with them. They were so at the last look,
    /// too, a day ago: a date that is wrong for an evening takes nobody's.
    /// </summary>
    public IReadOnlyList<string> FindUnused(StoreTransaction store)
    {
        var before = _unused;
        _unused = store.Query($"""
            SELECT id FROM accounts WHERE coalesce(json_extract({StoreTransaction.kData}, '$.Game.Statistics.{PlayerStatistics.MATCHES}'), 0) = 0
                AND (SELECT max(used) FROM devices WHERE account = id) BETWEEN 1 AND $1
            """, row => row.GetString(0), clock.UtcSeconds - kUnusedFor);
        return [.. _unused.Intersect(before)];
    }

    /// <summary>Whoever has won or bought anything, even in the menus, finds it again. By a banned one his devices are known.</summary>
    public bool EraseUnused(StoreTransaction store, string id)
    {
        var isBack = store.Query("SELECT 1 FROM devices WHERE account = $1 AND used > $2", _ => true, id, clock.UtcSeconds - kUnusedFor).Count > 0;
        if (isBack || bans.Check(store, id, device: "") != ErrorCode.Success || store.Find(id) is not { } account)
            return false;
        if (account.Game is { } game && HasMoreThan(rules.NewPlayer, game))
            return false;
        store.Erase(account);
        return true;
    }

    static bool HasMoreThan(NewPlayer start, GameRecord game) =>
        game.Owned.Count > start.Owned.Count || game.Wallet.Any(coins => coins.Value > start.Wallet.GetValueOrDefault(coins.Key));

    public bool IsTaken(StoreTransaction store, string username, string exceptFor) =>
        store.Query("SELECT 1 FROM accounts WHERE username = $1 AND id <> $2", _ => true, username, exceptFor).Count > 0;

    public bool IsDisplayName(string name) => name.Length <= texts.Name && limits.Names.Allows(name);

    public static bool IsCountry(string code) => code.Length <= 3 && code.All(char.IsAsciiLetter);

    public static bool IsUsername(string name) => UsernamePattern().IsMatch(name);

    ProfileRegistrationReply RegisterDevice(StoreTransaction store, ProfileRegistrationRequest request, string token)
    {
        var device = Secrets.Hash(request.ProfileId);
        // A device that is signed in and registers again wants a fresh account.
        var wantsNew = Sessions.PlayerOf(store, token) is not null;
        var owner = Identities.OwnerOf(store, ProfileType.AndroidDevice, device);
        var known = wantsNew ? null : owner ?? host.Find(store, device);
        if (bans.Check(store, known ?? "", device) != ErrorCode.Success)
            return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileBannedDevice);
        // A new account would take the place of one that can still be mended.
        if (known is not null && IsLost(store, known))
            return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileNotRestorable);
        var account = known is null ? null : store.Find(known);
        if (account is not null)
            GiveTimeToStay(account);
        if (account is not null && IsGone(account))
        {
            store.Erase(account);
            account = null;
        }
        var created = account is null;
        if (account is null)
        {
            var username = request.Username != "" ? request.Username : "zor-" + Guid.NewGuid();
            var name = request.DisplayName != "" ? request.DisplayName : DrawNickname();
            if (!IsUsername(username) || !IsDisplayName(name))
                return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileInvalidName);
            if (IsTaken(store, username, ""))
                return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileNonuniqueName);
            account = new Account
            {
                Id = Secrets.NewPlayerId(),
                ShortId = Secrets.NewShortId(),
                Username = username,
                DisplayName = name,
                Gender = (int)request.Gender,
                Country = IsCountry(request.Country) ? request.Country : "",
                Timezone = request.Timezone,
                RegisteredAt = clock.UtcSeconds,
            };
            store.Add(account);
        }
        if (account.Id != owner)
            Identities.Assign(store, ProfileType.AndroidDevice, device, account.Id);
        return new ProfileRegistrationReply
        {
            Profile = PlayerMessages.OwnProfile(account, store),
            Created = created,
            Token = SignIn(store, account, device),
        };
    }

    string SignIn(StoreTransaction store, Account account, string device)
    {
        host.Remember(store, account.Id, device);
        return Sessions.Open(store, account.Id, device, clock.UtcSeconds);
    }

    /// <summary>Adds a platform account to the caller; its first proof is the one that later opens it elsewhere.</summary>
    static ProfileRegistrationReply Link(StoreTransaction store, ProfileRegistrationRequest request, string token)
    {
        if (Sessions.PlayerOf(store, token) != request.PlayerId || store.Find(request.PlayerId) is not { } account)
            return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileSessionMismatch);
        var owner = Identities.OwnerOf(store, request.Type, request.ProfileId);
        if (!Identities.IsPlatform(request.Type) || (owner is null && !Identities.MayLink(store, account.Id)))
            return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileInvalidIdentity);
        if (request.Proof == "")
            return Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileProofValidationFailed);
        if (owner is not null && owner != account.Id)
        {
            var refusal = Calls.Refuse<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileAlreadyRegistered);
            if (store.Read(owner) is { } other)
                refusal.Profile = PlayerMessages.PublicProfile(other);
            return refusal;
        }
        if (owner is null)
            Identities.Assign(store, request.Type, request.ProfileId, account.Id, request.Proof);
        return new ProfileRegistrationReply { Profile = PlayerMessages.OwnProfile(account, store), Token = token };
    }

    string DrawNickname()
    {
        var names = content.Config("jsons/zor_nicknames");
        return names[chance.Next(names.GetArrayLength())].GetString()!;
    }

    /// <summary>Only whoever runs the server can help a player whose account is damaged.</summary>
    static bool IsLost(StoreTransaction store, string playerId)
    {
        if (!store.IsDamaged(playerId))
            return false;
        ErrorOutput.WriteLine($"The account {playerId} is damaged, and its player can't sign in. docs/server.md tells how to bring it back.");
        return true;
    }

    /// <summary>Whoever left has not come back in time, nor in the time that <see cref="GiveTimeToStay"/> gave him.</summary>
    bool IsGone(Account account) => account is { DeleteAt: > 0, HadTimeToStay: true } && account.DeleteAt <= clock.UtcSeconds;

    /// <summary>Nobody is gone by the first date that says so: it may be wrong, or the server stood still all the while.</summary>
    void GiveTimeToStay(Account account)
    {
        var (now, end) = (clock.UtcSeconds, account.DeleteAt);
        var isOver = end <= now;
        if (end == 0 || (isOver ? account.HadTimeToStay : end <= now + rules.DeletionWaits))
            return;
        account.HadTimeToStay = isOver;
        account.DeleteAt = now + (isOver && now < end + Seasons.kDay ? Seasons.kDay : rules.DeletionWaits);
    }
}

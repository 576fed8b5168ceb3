using System.Text.RegularExpressions;
using Api;
using Protocol;

namespace Server;

/// <summary>Registers players and signs them in: with a new or known device, or with a linked platform account from any device.</summary>
public sealed partial class Registration(
    PlayerRules rules, AccountRules limits, TextLimits texts, GameContent content, ServerClock clock, Random chance, Bans bans, HostAccount host)
{
    /// <summary>Seconds without a sign-in after which an account that has never been played with is erased.</summary>
    const int kMaxUnusedSeconds = 30 * 24 * 3600;

    IReadOnlyList<string> _unused = [];

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex UsernamePattern();

    public ValidateUsernameReply CheckName(StoreTransaction store, ValidateUsernameRequest request)
    {
        if (!IsUsername(request.Username))
            return Calls.ReplyWith<ValidateUsernameReply>(ErrorCode.PlayerValdateusernameInvalidName);
        return IsTaken(store, request.Username, exceptFor: request.PlayerId)
            ? Calls.ReplyWith<ValidateUsernameReply>(ErrorCode.PlayerValdateusernameNonuniqueName)
            : new ValidateUsernameReply();
    }

    public ProfileRegistrationReply Register(StoreTransaction store, ProfileRegistrationRequest request, string token)
    {
        if (request.ProfileId == "")
            return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileMissingIdentity);
        // The session's token can come with the call or inside the request.
        if (token == "")
            token = request.AuthToken;
        if (request.PlayerId != "")
            return Link(store, request, token);
        return Identities.IsDevice(request.Type)
            ? RegisterDevice(store, request, token)
            : Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileInvalidIdentity);
    }

    /// <summary>Signs a player in on a new device, with a linked platform account that the request has to prove.</summary>
    public ProfileRestoreReply Restore(StoreTransaction store, ProfileRestoreRequest request, string token)
    {
        if (!Identities.IsPlatform(request.Type) || !Identities.IsProven(store, request.Type, request.ProfileId, request.Proof))
            return Calls.ReplyWith<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileProofValidationFailed);
        if (Identities.OwnerOf(store, request.Type, request.ProfileId) is not { } owner || store.Find(owner) is not { } account)
            return Calls.ReplyWith<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileNotRestorable);
        var isDeletionDue = UpdateDeletionWait(account);
        if (isDeletionDue)
            return Calls.ReplyWith<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileNotRestorable);
        var device = request.DeviceId != "" ? Secrets.Hash(request.DeviceId) : Sessions.DeviceOf(store, token);
        if (device is null)
            return Calls.ReplyWith<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileSessionFailed);
        if (bans.Check(store, account.Id, device) != ErrorCode.Success)
            return Calls.ReplyWith<ProfileRestoreReply>(ErrorCode.PlayerRestoreprofileBannedDevice);
        Identities.Assign(store, ProfileType.AndroidDevice, device, account.Id);
        return new ProfileRestoreReply
        {
            Profile = PlayerMessages.OwnProfile(account, store),
            Token = SignIn(store, account, device),
        };
    }

    public CreateSessionReply OpenSession(StoreTransaction store, CreateSessionRequest request)
    {
        // Player ids are public. So, whatever `force` says, the session is only for devices that the player has used before. The host's device is an
        // exception: if the player hasn't used it, it opens a session for the host's account.
        var device = Secrets.Hash(request.DeviceId);
        var isBound = Sessions.IsBound(store, request.PlayerId, device);
        var playerId = isBound ? request.PlayerId : host.Find(store, device, remembered: request.PlayerId);
        if (playerId is null)
            return Calls.ReplyWith<CreateSessionReply>(ErrorCode.InvalidPlayer);
        // Clients know a lost account by this code, whichever call returns it.
        if (ReportIfDamaged(store, playerId))
            return Calls.ReplyWith<CreateSessionReply>(ErrorCode.PlayerRegisterprofileNotRestorable);
        if (store.Find(playerId) is not { } account)
            return Calls.ReplyWith<CreateSessionReply>(ErrorCode.InvalidPlayer);
        var isDeletionDue = UpdateDeletionWait(account);
        if (isDeletionDue)
            return Calls.ReplyWith<CreateSessionReply>(ErrorCode.InvalidPlayer);
        var ban = bans.Check(store, account.Id, device);
        if (ban != ErrorCode.Success)
            return Calls.ReplyWith<CreateSessionReply>(ban);
        // A host whose device id has changed skips this check: the session may still be open under the former id of the same computer.
        if (isBound && !request.Force && Sessions.IsHeldElsewhere(store, account.Id, device))
            return Calls.ReplyWith<CreateSessionReply>(ErrorCode.PlayerCreatesessionSessionMismatch);
        if (!isBound)
            Identities.Assign(store, ProfileType.AndroidDevice, device, account.Id);
        return new CreateSessionReply
        {
            Profile = PlayerMessages.OwnProfile(account, store),
            Token = SignIn(store, account, device),
        };
    }

    public ValidateSessionReply CheckSession(StoreTransaction store, string token, string playerId)
    {
        var code = Sessions.Check(store, token, playerId);
        if (code == ErrorCode.Success)
            code = bans.Check(store, playerId, Sessions.DeviceOf(store, token)!);
        return Calls.ReplyWith<ValidateSessionReply>(code);
    }

    public CreatePlayerDeleteReply AskForDeletion(PlayerCall call)
    {
        if (call.Account.DeleteAt == 0)
        {
            call.Account.DeleteAt = call.Now + rules.DeletionWaits;
            call.Account.DeleteTicket = "DEL-" + Secrets.NewShortId();
        }
        return new CreatePlayerDeleteReply { TicketId = call.Account.DeleteTicket, ExpiryTime = call.Account.DeleteAt };
    }

    /// <summary>Cancels the deletion of the account, which somebody else with the player's account key may have requested.</summary>
    public static KeepPlayerReply Stay(PlayerCall call)
    {
        call.Account.DeleteAt = 0;
        call.Account.DeleteTicket = "";
        call.Account.HadTimeToStay = false;
        return new KeepPlayerReply();
    }

    /// <summary>Erases the accounts whose deletion was requested and hasn't been cancelled in time.</summary>
    /// <returns>Always true, since work for the store needs a result.</returns>
    public bool EraseDue(StoreTransaction store)
    {
        var leaving = store.Query($"SELECT id FROM accounts WHERE json_extract({StoreTransaction.kData}, '$.DeleteAt') > 0", row => row.GetString(0));
        foreach (var account in leaving.Select(store.Find).OfType<Account>())
        {
            var isDeletionDue = UpdateDeletionWait(account);
            if (isDeletionDue)
                store.Erase(account);
        }
        return true;
    }

    /// <summary>
    /// Finds accounts that have never played a match and haven't been used for weeks. An account is returned only if it was also found by the last call,
    /// a day earlier, so that a date which is wrong for one evening erases nothing.
    /// </summary>
    public IReadOnlyList<string> FindUnused(StoreTransaction store)
    {
        var foundLastTime = _unused;
        // Devices that were last used before the server stored such times have a time of 0, and prove nothing.
        _unused = store.Query($"""
            SELECT id FROM accounts WHERE coalesce(json_extract({StoreTransaction.kData}, '$.Game.Statistics.{PlayerStatistics.MATCHES}'), 0) = 0
                AND (SELECT max(used) FROM devices WHERE account = id) BETWEEN 1 AND $1
            """, row => row.GetString(0), clock.UtcSeconds - kMaxUnusedSeconds);
        return [.. _unused.Intersect(foundLastTime)];
    }

    /// <summary>
    /// Erases an unused account, unless its player has come back, or has won or bought anything. The account of a banned player is kept, since the ban
    /// needs it to recognise the player's devices.
    /// </summary>
    public bool EraseUnused(StoreTransaction store, string id)
    {
        var hasReturned = store.Query("SELECT 1 FROM devices WHERE account = $1 AND used > $2", _ => true, id, clock.UtcSeconds - kMaxUnusedSeconds).Count > 0;
        if (hasReturned || bans.Check(store, id, device: "") != ErrorCode.Success || store.Find(id) is not { } account)
            return false;
        if (account.Game is { } game && HasGainedAnything(rules.NewPlayer, game))
            return false;
        store.Erase(account);
        return true;
    }

    static bool HasGainedAnything(NewPlayer start, GameRecord game) =>
        game.Owned.Count > start.Owned.Count || game.Wallet.Any(coins => coins.Value > start.Wallet.GetValueOrDefault(coins.Key));

    public bool IsTaken(StoreTransaction store, string username, string exceptFor) =>
        store.Query("SELECT 1 FROM accounts WHERE username = $1 AND id <> $2", _ => true, username, exceptFor).Count > 0;

    public bool IsDisplayName(string name) => name.Length <= texts.Name && limits.Names.Allows(name);

    public static bool IsCountry(string code) => code.Length <= 3 && code.All(char.IsAsciiLetter);

    public static bool IsUsername(string name) => UsernamePattern().IsMatch(name);

    ProfileRegistrationReply RegisterDevice(StoreTransaction store, ProfileRegistrationRequest request, string token)
    {
        var device = Secrets.Hash(request.ProfileId);
        // A device that is signed in and registers again wants a new account.
        var wantsNew = Sessions.PlayerOf(store, token) is not null;
        var owner = Identities.OwnerOf(store, ProfileType.AndroidDevice, device);
        var existingId = wantsNew ? null : (owner ?? host.Find(store, device));
        if (bans.Check(store, existingId ?? "", device) != ErrorCode.Success)
            return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileBannedDevice);
        // A new account would replace one that can still be repaired.
        if (existingId is not null && ReportIfDamaged(store, existingId))
            return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileNotRestorable);
        var account = existingId is null ? null : FindOrErase(store, existingId);
        var created = account is null;
        if (account is null)
        {
            var username = request.Username != "" ? request.Username : "zor-" + Guid.NewGuid();
            var name = request.DisplayName != "" ? request.DisplayName : DrawNickname();
            if (!IsUsername(username) || !IsDisplayName(name))
                return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileInvalidName);
            if (IsTaken(store, username, exceptFor: ""))
                return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileNonuniqueName);
            account = CreateAccount(request, username, name);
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

    /// <summary>Finds an account. If its deletion is due, erases it and returns null, as if there were none.</summary>
    Account? FindOrErase(StoreTransaction store, string playerId)
    {
        if (store.Find(playerId) is not { } account)
            return null;
        var isDeletionDue = UpdateDeletionWait(account);
        if (!isDeletionDue)
            return account;
        store.Erase(account);
        return null;
    }

    Account CreateAccount(ProfileRegistrationRequest request, string username, string displayName) => new()
    {
        Id = Secrets.NewId(),
        ShortId = Secrets.NewShortId(),
        Username = username,
        DisplayName = displayName,
        Gender = (int)request.Gender,
        Country = IsCountry(request.Country) ? request.Country : "",
        Timezone = request.Timezone,
        RegisteredAt = clock.UtcSeconds,
    };

    string SignIn(StoreTransaction store, Account account, string device)
    {
        host.Remember(store, account.Id, device);
        return Sessions.Open(store, account.Id, device, clock.UtcSeconds);
    }

    /// <summary>Links a platform account to the caller's account. The proof that comes with it will be needed to sign in elsewhere.</summary>
    static ProfileRegistrationReply Link(StoreTransaction store, ProfileRegistrationRequest request, string token)
    {
        if (Sessions.PlayerOf(store, token) != request.PlayerId || store.Find(request.PlayerId) is not { } account)
            return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileSessionMismatch);
        var owner = Identities.OwnerOf(store, request.Type, request.ProfileId);
        if (!Identities.IsPlatform(request.Type) || (owner is null && !Identities.MayLink(store, account.Id)))
            return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileInvalidIdentity);
        if (request.Proof == "")
            return Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileProofValidationFailed);
        if (owner is not null && owner != account.Id)
        {
            var refusal = Calls.ReplyWith<ProfileRegistrationReply>(ErrorCode.PlayerRegisterprofileAlreadyRegistered);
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

    /// <summary>Whether the account is damaged. If so, this is reported, since only the operator of the server can help the player.</summary>
    static bool ReportIfDamaged(StoreTransaction store, string playerId)
    {
        if (!store.IsDamaged(playerId))
            return false;
        ErrorOutput.WriteLine($"The account {playerId} is damaged, and its player can't sign in. docs/server.md tells how to bring it back.");
        return true;
    }

    /// <summary>
    /// Updates the wait for an account's deletion, and returns true if the account must be erased now. When the wait is over for the first time, the player
    /// gets extra time instead, since the date may be wrong or the server may not have run.
    /// </summary>
    bool UpdateDeletionWait(Account account)
    {
        long now = clock.UtcSeconds;
        long latestEnd = now + rules.DeletionWaits;
        if (account.DeleteAt > latestEnd)
        {
            // Only a wrong date can lead to such a long wait. It begins again.
            account.DeleteAt = latestEnd;
            account.HadTimeToStay = false;
            return false;
        }
        var isWaitOver = account.DeleteAt > 0 && account.DeleteAt <= now;
        if (!isWaitOver)
            return false;
        if (account.HadTimeToStay)
            return true;
        GiveExtraTime(account, now);
        return false;
    }

    /// <summary>
    /// Postpones the deletion, so that the player can still cancel it: until a day from now or, if the deletion has been due for a day or longer, for the whole
    /// waiting time again.
    /// </summary>
    void GiveExtraTime(Account account, long now)
    {
        var isLongOverdue = now >= account.DeleteAt + Seasons.kDay;
        account.DeleteAt = now + (isLongOverdue ? rules.DeletionWaits : Seasons.kDay);
        account.HadTimeToStay = true;
    }
}

/*
 * Holds the identity of a player or contact and derives from it what can be shown or offered, such
 * as adding or inviting. An empty playerId marks a contact who doesn't play. Where the friend list
 * has an entry for the player, that entry decides isInContacts and CanAddAsFriend instead of this
 * object. For the picture, RetryFetch starts FetchProfile, which waits for a connection and then
 * calls GetProfileImage. StopFetch ends the waiting, but the download itself gets no cancellation
 * token.
 */
using Protocol;

namespace Client;

/// <summary>A player or a phone contact, with names, picture and online status.</summary>
public class VLUser : IVLUser, IVLObject
{
    /// <summary>Seconds between reaching the server and downloading the profile image.</summary>
    const float kPictureDelay = 0.5f;

    /// <summary>
    /// Cached result of Util.GetStrippedPhoneNumber; empty until it has been worked out.
    /// </summary>
    string strippedPhoneNumber = "";
    /// <summary>
    /// Belongs to the latest RetryFetch; null before the first one and after StopFetch.
    /// </summary>
    CancellationTokenSource? _cts;

    public virtual string playerId { get; set; } = "";
    public virtual string displayName { get; set; } = "";
    public virtual string userName { get; set; } = "";
    public virtual string source { get; set; } = "";
    public virtual string picUrl { get; set; } = "";
    public virtual VLPlayerGame? gameDetails { get; set; }
    public virtual long LastSignInTime { get; set; }
    public virtual FriendState? CurrFriendState { get; set; }
    public virtual string phoneNumber { get; set; } = "";
    public virtual string ContactName { get; set; } = "";
    public virtual bool IsTestUser { get; set; }
    public virtual string shortId { get; set; } = "";

    public bool IsFriend { get; set; }
    public string Name { get => displayName; set => displayName = value; }
    public string Id { get => playerId; set => playerId = value; }

    /// <summary>This player's entry in the friend list, which may be newer than this object; null if the player isn't a friend.</summary>
    public VLFriend? friend => VLFriendManager.Instance.GetFriendDetails(VLConstants.ClientGameId, playerId);
    public virtual bool isInContacts => friend is { } listed ? listed.isInContacts : phoneNumber != "";
    public bool CanAdd => !IsFriend && playerId != "" && !IsMe;
    public virtual bool CanAddAsFriend => friend?.CanAdd ?? CanAdd;
    /// <summary>
    /// Needs no player id, unlike CanAdd, so a contact who doesn't play can be invited.
    /// </summary>
    public bool CanInvite => isInContacts && !IsFriend && !IsMe;
    public bool IsMe => VLSDKManager.IsMe(playerId);

    /// <summary>True for a player of this game, false for a phone contact who doesn't play it.</summary>
    public bool IsOstraUser => playerId != "";

    /// <summary>True for a contact who plays this game, but isn't a friend yet.</summary>
    public bool ContactHasApp => CanInvite && IsOstraUser;
    public OnlineStatus CurrOnlineStatus => CurrFriendState?.onlineState ?? OnlineStatus.Offline;
    public bool IsOnline => CurrOnlineStatus != OnlineStatus.Offline;
    public Dictionary<string, object?>? avParts => gameDetails?.avatarParts;

    bool HasContactName => ContactName != "" && isInContacts;
    /// <summary>
    /// Avoids showing nearly the same name twice. With the contact name "Samuel Hill", a player
    /// called "sam" is shown as "sam", but one called "Ace" as "Ace (Samuel Hill)". An empty
    /// display name is contained in any text, so it never gets the addition.
    /// </summary>
    bool IsKnownByAnotherName => IsOstraUser && HasContactName && !ContactName.Contains(displayName, StringComparison.OrdinalIgnoreCase);

    public string GetDisplayNameForUI() => IsKnownByAnotherName ? $"{displayName} ({ContactName})" : displayName;

    public string GetDisplayNameForUIWithPipeSymbol() =>
        Util.GetStringSeparatedByPipeSymbol(displayName, IsKnownByAnotherName ? ContactName : null);

    /// <summary>
    /// Keeps an existing state. A new one copies the playerId of this moment, so the id should be
    /// set first.
    /// </summary>
    public void SetUpOnlineState() => CurrFriendState ??= new FriendState(playerId, isOnline: false);

    public void SetOnlineStatus(OnlineStatus status)
    {
        SetUpOnlineState();
        // Copies the time as it is now, so LastSignInTime must be set before this call.
        CurrFriendState!.lastSignIn = LastSignInTime;
        CurrFriendState.onlineState = status;
    }

    /// <summary>
    /// Unlike the overload without a message, this one leaves lastSignIn as it is.
    /// </summary>
    public void SetOnlineStatus(OnlineStatus status, string statusMsg)
    {
        SetUpOnlineState();
        CurrFriendState!.onlineState = status;
        CurrFriendState.statusMsg = statusMsg;
    }

    /// <summary>
    /// Knows only two states, so true turns a more exact status such as InGame into Online.
    /// </summary>
    public void SetIsOnline(bool isOnline) => SetOnlineStatus(isOnline ? OnlineStatus.Online : OnlineStatus.Offline);
    public void SetContactName(string name) => ContactName = name;

    public void SetPhoneNumber(string number)
    {
        phoneNumber = number;
        if (number != "")
            strippedPhoneNumber = Util.GetStrippedPhoneNumber(number);
    }

    public string GetStrippedPhoneNumber()
    {
        // The phoneNumber property can be set without SetPhoneNumber, so the short form may still
        // have to be worked out here.
        if (strippedPhoneNumber == "" && phoneNumber != "")
            strippedPhoneNumber = Util.GetStrippedPhoneNumber(phoneNumber);
        return strippedPhoneNumber;
    }

    public void SetProfilePicUrl(string url)
    {
        // An empty URL keeps the earlier picture. SetGameDetails relies on this for records
        // without an avatar.
        if (url != "")
            picUrl = url;
    }

    public void SetUserName(string name)
    {
        if (name != "")
            userName = name;
    }

    public virtual void SetGameDetails(VLPlayerGame? playerGame)
    {
        // Null removes the record, but the picture URL stays.
        gameDetails = playerGame;
        SetProfilePicUrl(playerGame?.AvatarResource?.url ?? "");
    }

    public void UpdateWithProfile(VLPlayerProfile profile)
    {
        // Comes before SetIsOnline, which may create the online state with this id.
        playerId = profile.playerId;
        if (profile.GetProfileIdentityForType(VLProfileType.PHONE) is { } phone)
            SetPhoneNumber(phone.profileId);
        SetIsOnline(profile.IsOnline);
        userName = profile.username;
        displayName = profile.displayName;
        SetProfilePicUrl(profile.picUrl);
    }

    /// <summary>Downloads the profile image. Calls back with null if there is none, or if the download fails.</summary>
    public void GetProfileImage(Action<Texture?> callback)
    {
        // Without a URL, the callback runs before this method returns.
        if (picUrl == "")
            callback(null);
        else
            DownloadProfile(picUrl, callback);
    }

    /// <summary>Downloads the profile image as soon as the server can be reached. Cancels an earlier attempt.</summary>
    public Task RetryFetch(Action<Texture?> callback)
    {
        // Cancels the earlier wait before its token source is replaced; afterwards nothing here
        // could reach it.
        StopFetch();
        _cts = new CancellationTokenSource();
        return FetchProfile(callback, _cts.Token);
    }

    public void StopFetch()
    {
        _cts?.Cancel();
        _cts = null;
    }

    /// <summary>Waits for the server, and then downloads the profile image.</summary>
    async Task FetchProfile(Action<Texture?> callback, CancellationToken stop)
    {
        while (!Util.IsInternetReachable)
        {
            // Task.Yield takes no token, so without this check a stopped attempt would keep
            // looping until the connection is back.
            stop.ThrowIfCancellationRequested();
            await Task.Yield();
        }
        await Clock.Delay(kPictureDelay, stop);
        GetProfileImage(callback);
    }

    /// <summary>Downloads a profile image.</summary>
    static void DownloadProfile(string url, Action<Texture?> callback) =>
        FileDownloader.DownloadFile(Util.SHA1Encode(url), url, FileType.Image, (_, _, picture) => callback(picture as Texture));

    public static VLUser GetUser(string userId, string displayName, string picUrl, long lastSigninTime, OnlineStatus status)
    {
        // LastSignInTime is set here, before SetOnlineStatus copies it into the online state.
        var user = new VLUser { playerId = userId, displayName = displayName, LastSignInTime = lastSigninTime };
        user.SetProfilePicUrl(picUrl);
        user.SetOnlineStatus(status);
        return user;
    }

    /// <summary>
    /// Reads only the name and the picture URL. The playerId stays empty, so IsOstraUser is false
    /// for the result.
    /// </summary>
    public static VLUser GetUser(IReadOnlyDictionary<string, object?> table)
    {
        var user = new VLUser { displayName = table.GetValueOrDefault(Schema.VLUser.Name) as string ?? "" };
        user.SetProfilePicUrl(table.GetValueOrDefault(Schema.VLUser.PicUrl) as string ?? "");
        return user;
    }

    /// <summary>
    /// Null if the text isn't a JSON object, whereas {} gives a user with an empty name.
    /// </summary>
    public static VLUser? GetUser(string json) => GetUserDictionary(json) is { } table ? GetUser(table) : null;

    public static Dictionary<string, object?>? GetUserDictionary(string json) => Json.ReadObject(json);
}

using Protocol;

namespace Client;

/// <summary>Profile of a player's account: names, gender, country and the identities with which the player signs in.</summary>
public class VLPlayerProfile : VLUser
{
    public virtual string username { get; set; } = "";
    public virtual Gender gender { get; set; }
    public virtual string country { get; set; } = "";
    public virtual float timezone { get; set; }
    public virtual string pushToken { get; set; } = "";
    public virtual string referalCode { get; set; } = "";
    public virtual List<VLProfileIdentity>? profiles { get; set; }
    public virtual List<string>? gamesPlayed { get; set; }
    public virtual List<string>? Cohorts { get; set; }

    /// <summary>False for a profile that was made from a phone contact.</summary>
    public bool IsVLUser { get; set; } = true;

    public override string userName { get => username; set => username = value; }

    public static VLPlayerProfile GetPlayerProfile(string playerId, string userName, string displayName, Gender gender)
    {
        var profile = new VLPlayerProfile { playerId = playerId, username = userName, displayName = displayName };
        profile.SetUpOnlineState();
        // A new profile is male, and "Others" doesn't change that.
        if (gender != Gender.Others)
            profile.gender = gender;
        return profile;
    }

    public static VLPlayerProfile GetPlayerProfileFromContact(string displayName, VLProfileType type, string profileId)
    {
        var profile = GetPlayerProfile(playerId: "", userName: "", displayName, Gender.Male);
        profile.AddProfileIdentity(new VLProfileIdentity { type = type, profileId = profileId });
        profile.IsVLUser = false;
        return profile;
    }

    public void SetPlayerId(string value) => playerId = value;
    public void SetDisplayName(string value) => displayName = value;
    public void SetGender(Gender value) => gender = value;
    public void SetCountry(string value) => country = value;

    public virtual void AddProfileIdentity(VLProfileIdentity identity)
    {
        profiles ??= [];
        if (!profiles.Contains(identity))
            profiles.Add(identity);
    }

    /// <summary>Adds an identity. Despite the name, an older one of the same type stays. Not in use.</summary>
    public virtual void UpdateProfileIdentity(VLProfileIdentity identity) => AddProfileIdentity(identity);
    public virtual VLProfileIdentity? GetProfileIdentityForId(string profileId) => profiles?.Find(identity => identity.profileId == profileId);
    public virtual VLProfileIdentity? GetProfileIdentityForType(VLProfileType type) => profiles?.Find(identity => identity.type == type);

    public virtual void AddGamesPlayed(string game)
    {
        if (gamesPlayed is { } games && !games.Contains(game))
            games.Add(game);
    }

    /// <summary>Sets the id for push notifications in the phone and Android device identities. Ignores an empty id.</summary>
    public virtual void SetPushId(string pushId)
    {
        if (pushId == "")
            return;
        GetProfileIdentityForType(VLProfileType.PHONE)?.SetPushId(pushId);
        GetProfileIdentityForType(VLProfileType.ANDROID_DEVICE)?.SetPushId(pushId);
    }

    public bool HasSocialAccountLinked() => IsProfileIdentityLinked(VLProfileType.GOOGLEPLAYER) || HasFBAccountLinked();
    public bool HasFBAccountLinked() => IsProfileIdentityLinked(VLProfileType.FACEBOOK);
    public bool IsProfileLinked(VLProfileType type, string profileId) =>
        profiles?.Exists(identity => identity.type == type && identity.profileId == profileId) ?? false;
    public bool IsProfileIdentityLinked(VLProfileType type) => GetProfileIdentityForType(type) is not null;

    /// <summary>The player id and the names as JSON. Empty ones are left out.</summary>
    public override string ToString()
    {
        var names = new Dictionary<string, object?> { ["playerId"] = playerId, ["username"] = username, ["displayname"] = displayName };
        return Json.Write(names.Where(name => name.Value is not "").ToDictionary());
    }
}

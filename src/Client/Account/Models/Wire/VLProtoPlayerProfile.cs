/*
 * Presents a PlayerProfile message as a VLPlayerProfile. Properties read and write the message
 * directly, while the identities are also kept as a list of wrappers, built in the constructor.
 * New identities must go through AddProfileIdentity, which extends both lists, so that the message
 * sent to the server contains what the client shows.
 */
using Api;

namespace Client;

/// <summary>A profile backed by the server's protobuf message, which is sent back as a whole after a change.</summary>
public sealed class VLProtoPlayerProfile : VLPlayerProfile
{
    readonly List<VLProfileIdentity> _profiles = [];

    public VLProtoPlayerProfile(PlayerProfile profile)
    {
        CurrPlayerProto = profile;
        SetUpOnlineState();
        foreach (var identity in profile.Profiles)
        {
            _profiles.Add(new VLProtoProfileIdentity(identity));
            // The phone number isn't a field of its own here but comes from the id of the phone
            // identity.
            if (identity.Type == ProfileType.Phone)
                SetPhoneNumber(identity.ProfileId);
        }
    }

    public PlayerProfile CurrPlayerProto { get; }

    public override string playerId { get => CurrPlayerProto.PlayerId; set => CurrPlayerProto.PlayerId = value; }
    public override string username { get => CurrPlayerProto.Username; set => CurrPlayerProto.Username = value; }
    public override string displayName { get => CurrPlayerProto.DisplayName; set => CurrPlayerProto.DisplayName = value; }
    /// <summary>
    /// Converted by number, so both enums must number their members alike.
    /// </summary>
    public override Gender gender { get => (Gender)CurrPlayerProto.Gender; set => CurrPlayerProto.Gender = (Api.Gender)value; }
    public override string country { get => CurrPlayerProto.Country; set => CurrPlayerProto.Country = value; }
    /// <summary>
    /// A time zone that isn't set reads as 0.
    /// </summary>
    public override float timezone { get => CurrPlayerProto.Timezone ?? 0; set => CurrPlayerProto.Timezone = value; }
    public override string shortId { get => CurrPlayerProto.ShortId; set => CurrPlayerProto.ShortId = value; }
    public override bool IsTestUser { get => CurrPlayerProto.IsTester; set => CurrPlayerProto.IsTester = value; }
    public override List<VLProfileIdentity>? profiles => _profiles;
    /// <summary>
    /// A copy on each read; AddGamesPlayed is the way to change the message.
    /// </summary>
    public override List<string>? gamesPlayed => [.. CurrPlayerProto.GamesPlayed];
    public override List<string>? Cohorts => [.. CurrPlayerProto.Cohorts];

    /// <summary>Changes names and gender. Country and time zone only change if they are given, which no caller does at present.</summary>
    public void UpdatePlayer(string displayName, string userName, Gender gender, string country = "", float timeZone = 0)
    {
        // Gender and both names are overwritten with what is passed, even an empty name, so
        // callers must pass the current values of those that shouldn't change.
        this.gender = gender;
        this.displayName = displayName;
        username = userName;
        if (country != "")
            this.country = country;
        // 0 means that no time zone is given. Negative time zones are ignored, too.
        if (timeZone > 0)
            timezone = timeZone;
    }

    public void UpdatePushToken(string value) => SetPushId(value);

    public override void AddProfileIdentity(VLProfileIdentity identity)
    {
        // Ignores an identity without a protobuf message, since there would be nothing to add to
        // the profile message, and one that is already listed.
        if (identity is not VLProtoProfileIdentity known || _profiles.Contains(identity))
            return;
        CurrPlayerProto.Profiles.Add(known.profileIdentity);
        _profiles.Add(identity);
    }

    public override void AddGamesPlayed(string game)
    {
        if (!CurrPlayerProto.GamesPlayed.Contains(game))
            CurrPlayerProto.GamesPlayed.Add(game);
    }
}

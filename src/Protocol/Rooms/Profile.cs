/*
 * Converts a player's profile between an object and the key-value form used in messages. WithSFS
 * fills an instance and ToSFS writes one, both with the same key constants, so changing a constant
 * affects reading and writing alike. The totals lie beside the other fields in the same object,
 * not nested, and go through SetMMRStats and PutMMRStats, which can also be called on their own.
 * PlayerGame takes no part in either direction.
 */
using Protocol.Rooms.Classic;

namespace Protocol.Rooms;

/// <summary>Profile of a player, as the client sends it to the realtime server.</summary>
public sealed class Profile
{
    public const string OSTRA_ENGINE_ID = "seid";
    public const string SHORT_ID = "shid";
    public const string OSTRA_ENGINE_TOKEN = "set";
    public const string OSTRA_ENGINE_NAME = "sen";
    public const string DEVICE_ID = "did";
    public const string DEVICE_TYPE = "dtype";
    public const string APP_VERSION = "appv";
    public const string AVATAR = "avtr";
    public const string IS_TESTER = "tstr";
    public const string HERO = "hr";

    /// <summary>Keys of the player's totals: wins, losses, matches played, kills and deaths.</summary>
    public static readonly IReadOnlyList<string> statKeys = ["tw", "tl", "tmp", "tk", "td"];

    public string OstraEngineId { get; set; } = "";
    public string OstraEngineShortId { get; set; } = "";
    public string OstraEngineToken { get; set; } = "";
    public string OstraEngineName { get; set; } = "";
    public string DeviceId { get; set; } = "";
    public DeviceType DeviceType { get; set; }
    public string AppVersion { get; set; } = "";
    public Avatar? Avatar { get; set; }
    public bool IsTester { get; set; }

    /// <summary>The player's statistics and wallet, which the server sends in a message of their own.</summary>
    public SFSPlayerGame? PlayerGame { get; set; }
    public Hero? Hero { get; set; }
    public Dictionary<string, int> stats { get; } = [];

    public Profile()
    {
    }

    /// <summary>Copies a profile, except for its <see cref="PlayerGame"/> and <see cref="stats"/>.</summary>
    public Profile(Profile profile)
    {
        // Avatar and Hero are assigned, not cloned. As stats starts empty here, PutMMRStats writes
        // no totals for the copy until they are set on it.
        OstraEngineId = profile.OstraEngineId;
        OstraEngineShortId = profile.OstraEngineShortId;
        OstraEngineToken = profile.OstraEngineToken;
        OstraEngineName = profile.OstraEngineName;
        DeviceId = profile.DeviceId;
        DeviceType = profile.DeviceType;
        AppVersion = profile.AppVersion;
        Avatar = profile.Avatar;
        IsTester = profile.IsTester;
        Hero = profile.Hero;
    }

    /// <summary>
    /// Overwrites the fields even where the message lacks them: a missing text becomes "". A
    /// partial message therefore can't be merged into a filled profile this way.
    /// </summary>
    public Profile WithSFS(KeyValues sfsObj)
    {
        OstraEngineId = sfsObj.GetText(OSTRA_ENGINE_ID) ?? "";
        OstraEngineShortId = sfsObj.GetText(SHORT_ID) ?? "";
        OstraEngineName = sfsObj.GetText(OSTRA_ENGINE_NAME) ?? "";
        OstraEngineToken = sfsObj.GetText(OSTRA_ENGINE_TOKEN) ?? "";
        DeviceId = sfsObj.GetText(DEVICE_ID) ?? "";
        DeviceType = (DeviceType)sfsObj.GetByte(DEVICE_TYPE);
        AppVersion = sfsObj.GetText(APP_VERSION) ?? "";
        // A missing avatar is read from an empty object, so Avatar isn't null after this call.
        // Hero gets the same treatment.
        Avatar = new Avatar().WithSFS(sfsObj.GetObject(AVATAR) ?? new KeyValues());
        IsTester = sfsObj.GetBool(IS_TESTER);
        Hero = new Hero(sfsObj.GetObject(HERO) ?? new KeyValues());
        return SetMMRStats(sfsObj);
    }

    /// <summary>
    /// Stores an entry for each key in statKeys, so a later PutMMRStats writes all five totals.
    /// </summary>
    public Profile SetMMRStats(KeyValues sfsObj)
    {
        foreach (string key in statKeys) stats[key] = sfsObj.GetInt(key);
        return this;
    }

    public KeyValues ToSFS()
    {
        // At most 15 entries: seven put directly, then avatar, hero, tester flag and five totals.
        KeyValues sfsObj = SFSBuilder.Builder(new KeyValues(capacity: 16)
            .PutUtf(OSTRA_ENGINE_ID, OstraEngineId)
            .PutUtf(SHORT_ID, OstraEngineShortId)
            .PutUtf(OSTRA_ENGINE_NAME, OstraEngineName)
            .PutUtf(OSTRA_ENGINE_TOKEN, OstraEngineToken)
            .PutUtf(DEVICE_ID, DeviceId)
            .PutByte(DEVICE_TYPE, (byte)DeviceType)
            .PutUtf(APP_VERSION, AppVersion))
            .WithSFSObject(AVATAR, Avatar, avatar => avatar.ToSFS())
            .WithSFSObject(HERO, Hero, hero => hero.ToSFS())
            .WithBool(IS_TESTER, IsTester)
            .Build();
        PutMMRStats(sfsObj);
        return sfsObj;
    }

    /// <summary>
    /// Leaves out totals that stats doesn't contain instead of writing 0: if only "tw" is stored,
    /// only "tw" is written.
    /// </summary>
    public void PutMMRStats(KeyValues sfsObj)
    {
        foreach (string key in statKeys)
            if (stats.TryGetValue(key, out int value)) sfsObj.PutInt(key, value);
    }

    /// <summary>
    /// Falls back to a new Avatar, so the message has the avatar key even if none is set.
    /// </summary>
    public KeyValues ToSFSWithOnlyAvatar() => ToSFSWithOnlyAvatar((Avatar ?? new Avatar()).ToSFS());
    public static KeyValues ToSFSWithOnlyAvatar(KeyValues avatarSFS) => new KeyValues(capacity: 1).PutObject(AVATAR, avatarSFS);
    public KeyValues ToSFSWithOnlyHero() => new KeyValues(capacity: 1).PutObject(HERO, (Hero ?? new Hero()).ToSFS());
}

/*
 * Converts the player's identity between the saved JSON text, this record and the server
 * protocol's Profile. ToString writes the text that Read parses, so a key renamed in one must be
 * renamed in the other. In a Profile the display name sits inside the avatar, and the skin is
 * called HeroId.
 */
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>The player's identity, as saved on this device.</summary>
public sealed record User(string id, string name, string displayName, string token, bool isTestUser, PlayerAvatar avatar)
{
    /// <summary>Reads a saved player; null if the text contains none.</summary>
    public static User? Read(string? text)
    {
        if (Json.ReadObject(text) is not { } user) return null;
        // A missing avatar becomes an empty dictionary, so the look falls back to color 0 and
        // empty texts.
        var avatar = user.GetValueOrDefault("avatar") as Dictionary<string, object?> ?? [];
        // Unboxing with "as" matches only a long; a color of another type becomes 0.
        long color = avatar.GetValueOrDefault("color") as long? ?? 0;
        var look = new PlayerAvatar((int)color, Text(avatar, "hat"), Text(avatar, "skin"), Text(avatar, "pet"));
        // Only the boolean true counts; the text "true" gives false.
        bool isTestUser = user.GetValueOrDefault("isTestUser") is true;
        return new(Text(user, "id"), Text(user, "name"), Text(user, "displayName"), Text(user, "token"), isTestUser, look);
    }

    public static User FromProfile(Profile profile)
    {
        // A profile without an avatar gets the default values of a new one.
        var avatar = profile.Avatar ?? new Avatar();
        return new(profile.OstraEngineId, profile.OstraEngineName, avatar.DisplayName, profile.OstraEngineToken, profile.IsTester,
            new(avatar.Color, avatar.Hat, avatar.HeroId, avatar.Pet));
    }

    public Profile ToProfile() => new()
    {
        OstraEngineId = id,
        OstraEngineName = name,
        OstraEngineToken = token,
        IsTester = isTestUser,
        Avatar = new Avatar { DisplayName = displayName, Color = avatar.color, HeroId = avatar.skin, Hat = avatar.hat, Pet = avatar.pet },
    };

    public override string ToString() => Json.Write(new Dictionary<string, object?>
    {
        ["id"] = id,
        ["name"] = name,
        ["displayName"] = displayName,
        ["token"] = token,
        ["isTestUser"] = isTestUser,
        ["avatar"] = new Dictionary<string, object?> { ["color"] = avatar.color, ["hat"] = avatar.hat, ["skin"] = avatar.skin, ["pet"] = avatar.pet },
    });

    /// <summary>
    /// A missing member, or one that isn't text, reads as an empty string, so no caller receives
    /// null.
    /// </summary>
    static string Text(Dictionary<string, object?> members, string name) => members.GetValueOrDefault(name) as string ?? "";
}

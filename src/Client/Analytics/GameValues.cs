/*
 * Supplies values about the player's profile, heroes and current game by parameter name.
 * AnalyticsConfigModel asks here first for custom parameters and turns to the common mapping on
 * null. Each value is read from the managers at the moment of the call.
 */
using Client;
using Protocol.Rooms;

namespace zor;

/// <summary>Knows the player's game, by the names that events, hints and tutorials use.</summary>
public static class EventParameterMapping
{
    const string kPreRegistered = "pre_reg.";

    /// <summary>
    /// totalMatchPlayed is also in the common mapping; for a custom parameter the profile's number
    /// comes first.
    /// </summary>
    static readonly Dictionary<string, Func<object?>> sValues = new()
    {
        ["totalMatchPlayed"] = () => Stats.GetGamesPlayed(),
        ["upropTotalXP"] = () => Stats.GetXPPoints(),
        ["upropTotalIQ"] = () => Stats.GetIQPoints(),
        ["uproptrophyWallet"] = () => Stats.GetTrophies(),
        ["upropGoldWallet"] = () => Stats.GetPlayerCoins(),
        ["goldWallet"] = () => Stats.GetPlayerCoins(),
        ["upropGemWallet"] = () => Stats.GetPlayerGems(),
        ["gemWallet"] = () => Stats.GetPlayerGems(),
        ["upropCurrentMatchPrivacy"] = () => Privacy,
        ["matchPrivacy"] = () => Privacy,
        ["upropCurrentMap"] = () => Game.Map.ToString(),
        ["map"] = () => Game.Map.ToString(),
        ["playerCount"] = () => Game.GameData.State.TotalPlayerCount(),
        ["upropCurrentPlayerCount"] = () => Game.GameData.State.TotalPlayerCount(),
        ["upropHeroType"] = () => Heroes?.GetCurrentHero()?.Configuration.HeroClass.ToString() ?? "NA",
        ["upropCurrentHeroCount"] = () => Heroes?.HerosOwnedCount ?? 1,
        ["upropCurrentSkin"] = () => Heroes?.GetCurrentHero()?.Configuration.HeroName ?? "",
        ["upropisTestDevice"] = () => VLSDKManager.CurrentPlayer?.IsTestUser ?? false,
        ["upropAgeGroup"] = () => Game.GetPlayerAge(),
        ["upropCurrentServerRegion"] = () => QZRegionServerManager.Instance?.CurrentGameRegionName,
    };

    static GameManager Game => GameManager.GetInstance();
    /// <summary>
    /// Made anew on each read, from whichever game is current for the player then.
    /// </summary>
    static ProfileStats Stats => new(VLSDKManager.CurrentPlayerGame);
    /// <summary>
    /// Null without a hero manager; the entries above then fall back to "NA", 1 or an empty text.
    /// </summary>
    static IHeroInventory? Heroes => Game.HeroManager?.CurrentHeroInventory;
    static string Privacy => Game.IsPublic() ? "Public" : "Private";

    public static object? GetParameterValue(string name)
    {
        // A listed name ends the search even if its value is null.
        if (sValues.TryGetValue(name, out var value)) return value();
        // The rest of the name is the key of the game event: "pre_reg.abc" looks up "abc". The
        // result is null if nothing is cached for it.
        return name.StartsWith(kPreRegistered, StringComparison.Ordinal)
            ? GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(name[kPreRegistered.Length..])?.eventEntryStatus
            : null;
    }
}

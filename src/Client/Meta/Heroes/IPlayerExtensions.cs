/*
 * Turns the ids in a room avatar into client heroes and looks through the game's hero service;
 * without that service the result is null.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Finds the hero of a player's avatar, and how the hero looks.</summary>
public static class IPlayerExtensions
{
    static IHeroService? Heroes => GameManager.GetInstance().HeroManager;

    public static IPlayerHero? GetPlayerHero(this IAvatar avatar) => Heroes?.BuildPlayerHero(avatar.HeroId, avatar.SkinId, itemInventory: null);

    /// <summary>
    /// Uses only the hero's data, so this is the default look.
    /// </summary>
    public static IHeroAvatar? GetHeroAvatar(this IAvatar avatar) =>
        Heroes?.BuildHeroConfigWithHeroId(avatar.HeroId) is { } config ? new HeroAvatar(config.BaseHeroData, skinData: null) : null;

    public static string? GetAvatarImage(this IPlayerHero playerHero) => playerHero.HeroAvatar?.Image;
}

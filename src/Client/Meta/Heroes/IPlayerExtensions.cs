using Protocol.Rooms;

namespace Client;

/// <summary>Builds the hero that a player's avatar names.</summary>
public static class IPlayerExtensions
{
    static IHeroService? Heroes => GameManager.GetInstance().HeroManager;

    public static IPlayerHero? GetPlayerHero(this IAvatar avatar) => Heroes?.BuildPlayerHero(avatar.HeroId, avatar.SkinId, null);

    public static IHeroAvatar? GetHeroAvatar(this IAvatar avatar) =>
        Heroes?.BuildHeroConfigWithHeroId(avatar.HeroId) is { } config ? new HeroAvatar(config.BaseHeroData, null) : null;

    public static string? GetAvatarImage(this IPlayerHero playerHero) => playerHero.HeroAvatar?.Image;
}

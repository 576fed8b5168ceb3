using Protocol.Rooms;

namespace Client;

/// <summary>Builds heroes and their looks from the ids in a player's avatar.</summary>
public static class IPlayerExtensions
{
    static IHeroService? Heroes => GameManager.GetInstance().HeroManager;

    public static IPlayerHero? GetPlayerHero(this IAvatar avatar) => Heroes?.BuildPlayerHero(avatar.HeroId, avatar.SkinId, null);

    public static IHeroAvatar? GetHeroAvatar(this IAvatar avatar) =>
        Heroes?.BuildHeroConfigWithHeroId(avatar.HeroId) is { } config ? new HeroAvatar(config.BaseHeroData, null) : null;

    public static string? GetAvatarImage(this IPlayerHero playerHero) => playerHero.HeroAvatar?.Image;
}

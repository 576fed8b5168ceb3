using Protocol.Rooms;

namespace Client;

/// <summary>Dresses figures on screens as the players of a classic room.</summary>
public static class ClassicLooks
{
    public static IPlayerHero? HeroOf(Player? player) =>
        player?.Hero is { } hero ? GameManager.GetInstance().HeroManager?.BuildPlayerHeroWithId(hero.heroAvatarId, hero.heroSkinId) : null;

    public static Task Show(this Skeleton figure, Player? player, string clip, bool loop = true) =>
        AvatarManager.Instance.ShowHero(HeroOf(player), figure, clip, loop);

    /// <summary>One clip once, the other ever after.</summary>
    public static async Task Show(this Skeleton figure, Player? player, string first, string then)
    {
        await figure.Show(player, first, false);
        if (figure.IsAlive()) figure.Queue(0, then, true);
    }

    /// <summary>The record counts from 0.</summary>
    public static int LevelOf(Player player) => (player.PlayerGame?.GetLevel() ?? 0) + 1;

    public static string NameOf(Player? player, int limit) => Label.Escape(QZ_UtilityClass.GetShortenedString(player?.Avatar?.DisplayName ?? "", limit));
}

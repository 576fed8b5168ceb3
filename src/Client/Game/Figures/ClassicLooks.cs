using Protocol.Rooms;

namespace Client;

/// <summary>Helpers that show the hero, level and name of a player in a classic room.</summary>
public static class ClassicLooks
{
    public static IPlayerHero? HeroOf(Player? player) =>
        player?.Hero is { } hero ? GameManager.GetInstance().HeroManager?.BuildPlayerHeroWithId(hero.heroAvatarId, hero.heroSkinId) : null;

    public static Task Show(this Skeleton figure, Player? player, string clip, bool loop = true) =>
        AvatarManager.Instance.ShowHero(HeroOf(player), figure, clip, loop);

    /// <summary>Plays the first clip once, then loops the second.</summary>
    public static async Task Show(this Skeleton figure, Player? player, string first, string then)
    {
        await figure.Show(player, first, loop: false);
        if (figure.IsAlive()) figure.Queue(track: 0, then, loop: true);
    }

    /// <summary>The player's level, counted from 1.</summary>
    public static int LevelOf(Player player) => (player.PlayerGame?.GetLevel() ?? 0) + 1;

    public static string NameOf(Player? player, int limit) => Label.Escape(QZ_UtilityClass.GetShortenedString(player?.Avatar?.DisplayName ?? "", limit));
}

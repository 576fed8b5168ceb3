using Protocol.Rooms;

namespace Client;

/// <summary>Shows a player of the room in the interface: his hero, his name, his level.</summary>
static class HeroCast
{
    /// <summary>My card is this much larger than the others.</summary>
    public const float kMyCard = 1.05f;

    static readonly Color sMine = Util.GetColor("5AFF00");

    public static void Dress(Skeleton figure, Actor? player, string clip, bool loop)
    {
        if (player.GetHeroData()?.GetPlayerHero()?.HeroAvatar is not { } look) return;
        (figure.Data, figure.Skin) = (Content.Get<SkeletonData>(look.SkeletonId), look.DefaultSkinName);
        figure.Wear(look.DefaultSkinName);
        figure.Play(0, clip, loop);
    }

    public static bool IsMine(Actor? player) => player.IsMe() && !player.IsSpectator();

    public static string NameOf(Actor? player) => Label.Escape(player.Avatar()?.DisplayName ?? "");

    public static string CapitalsOf(Actor? player) => Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant());

    /// <summary>Mine is green.</summary>
    public static void Name(Label label, Actor player)
    {
        label.Text = NameOf(player);
        if (IsMine(player)) label.Color = sMine;
    }

    public static IHeroConfig? ConfigOf(Actor? player) => GameManager.GetInstance().HeroManager?.BuildHeroConfigWithHeroId(player.GetHeroId());

    public static int LevelOf(Actor? player) => ConfigOf(player)?.Level ?? 1;
}

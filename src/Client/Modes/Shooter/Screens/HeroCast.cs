using Protocol.Rooms;

namespace Client;

/// <summary>Shows a player of the room in the interface: his hero, his name, his level.</summary>
static class HeroCast
{
    /// <summary>My card is this much larger than the others.</summary>
    public const float kMyCard = 1.05f;

    static readonly Color sMine = Util.GetColor("5AFF00"), sLime = Util.GetColor("8BE04E"), sInk = Util.GetColor("1B1430");

    public static void Dress(Skeleton figure, Actor? player, string clip, bool loop)
    {
        if (AvatarManager.Instance.LookOf(player.GetHeroData()?.GetPlayerHero()) is not { } look) return;
        PWDemoCharachterSwitcher.SetPlayerSkin(look.DefaultSkinName, figure, Content.Get<SkeletonData>(look.SkeletonId));
        figure.Play(0, clip, loop);
    }

    public static bool IsMine(Actor? player) => player.IsMe() && !player.IsSpectator();

    public static string NameOf(Actor? player) => Label.Escape(player.Avatar()?.DisplayName ?? "");

    public static string CapitalsOf(Actor? player) => Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant());

    /// <summary>Mine is green.</summary>
    public static void Name(Label label, Actor player)
    {
        QZ_UtilityClass.ShowName(label, player.Avatar()?.DisplayName ?? "");
        if (IsMine(player)) label.Color = sMine;
    }

    /// <summary>The frame round a face or a card: lime is me.</summary>
    public static Color RimOf(Actor? player) => player.IsMe() ? sLime : sInk;

    /// <summary>From 1 on.</summary>
    public static int PlaceInMySquad(Actor member) => (GameManager.GetInstance().GameData.State.GetMySquadInfo()?.Players.IndexOf(member.Id) ?? -1) + 1;

    public static IHeroConfig? ConfigOf(Actor? player) => GameManager.GetInstance().HeroManager?.BuildHeroConfigWithHeroId(player.GetHeroId());

    public static int LevelOf(Actor? player) => ConfigOf(player)?.Level ?? 1;
}

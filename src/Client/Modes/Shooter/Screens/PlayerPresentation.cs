using Protocol.Rooms;

namespace Client;

/// <summary>Shows players of the room in the interface: figure, name, colours and level.</summary>
static class PlayerPresentation
{
    /// <summary>Scale of the local player's card compared with the others.</summary>
    public const float kMyCardScale = 1.05f;

    static readonly Color sMyNameColor = Util.GetColor("5AFF00"), sMyFrameColor = Util.GetColor("8BE04E"), sFrameColor = Util.GetColor("1B1430");

    public static void Dress(Skeleton figure, Actor? player, string clip, bool loop)
    {
        if (AvatarManager.Instance.EnsureVisibleLook(player.GetHeroData()?.GetPlayerHero()) is not { } look) return;
        PWDemoCharachterSwitcher.SetPlayerSkin(look.DefaultSkinName, figure, Content.Get<SkeletonData>(look.SkeletonId));
        figure.Play(track: 0, clip, loop);
    }

    public static bool IsMine(Actor? player) => player.IsMe() && !player.IsSpectator();

    public static string NameOf(Actor? player) => Label.Escape(player.Avatar()?.DisplayName ?? "");

    public static string UppercaseNameOf(Actor? player) => Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant());

    /// <summary>Shows a player's name, in green for the local player.</summary>
    public static void Name(Label label, Actor player)
    {
        QZ_UtilityClass.ShowName(label, player.Avatar()?.DisplayName ?? "");
        if (IsMine(player)) label.Color = sMyNameColor;
    }

    /// <summary>Colour of the frame around a player's face or card: lime for the local player, dark for all others.</summary>
    public static Color FrameColorOf(Actor? player) => player.IsMe() ? sMyFrameColor : sFrameColor;

    /// <summary>Number of a player in the local player's squad, starting at 1; 0 if they aren't in it.</summary>
    public static int NumberInMySquad(Actor member) => (GameManager.GetInstance().GameData.State.GetMySquadInfo()?.Players.IndexOf(member.Id) ?? -1) + 1;

    public static IHeroConfig? ConfigOf(Actor? player) => GameManager.GetInstance().HeroManager?.BuildHeroConfigWithHeroId(player.GetHeroId());

    public static int LevelOf(Actor? player) => ConfigOf(player)?.Level ?? 1;
}

using Protocol.Rooms;

namespace Client;

/// <summary>Dresses a figure of the interface like a player's hero.</summary>
static class HeroCast
{
    public static void Dress(Skeleton figure, Actor? player, string clip, bool loop)
    {
        if (player.GetHeroData()?.GetPlayerHero()?.HeroAvatar is not { } look) return;
        (figure.Data, figure.Skin) = (Content.Get<SkeletonData>(look.SkeletonId), look.DefaultSkinName);
        figure.Wear(look.DefaultSkinName);
        figure.Play(0, clip, loop);
    }

    public static string NameOf(Actor? player) => Label.Escape(player.Avatar()?.DisplayName ?? "");

    /// <summary>Both teams with mine first, me next to the middle.</summary>
    public static (List<Actor> Left, List<Actor> Right) Teams()
    {
        var room = GameManager.GetInstance().GameData.State;
        var blue = room.GetSquadPlayersById(Ids.SQUADB);
        var red = room.GetSquadPlayersById("sR");
        bool mineIsRed = red.Exists(player => player.IsMe());
        var (left, right) = mineIsRed ? (red, blue) : (blue, red);
        return ([.. left.OrderBy(player => player.IsMe())], right);
    }
}

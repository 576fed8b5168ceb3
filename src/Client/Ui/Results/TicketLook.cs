using Protocol.Rooms;

namespace Client;

/// <summary>How somebody came out of the match: his ticket hangs there long after the room has gone back to its lobby.</summary>
/// <param name="Kills">Null where nobody shoots.</param>
/// <param name="WhyBest">What he did better than all others, if he was the best.</param>
/// <param name="Stub">His colour, or that of his squad.</param>
public sealed record TicketLook(string Name, int? Kills, string WhyBest, Color Stub, (string Name, Color Color)? Role, Sprite? Face)
{
    public static TicketLook Of(IPlayer player)
    {
        var game = GameManager.GetInstance();
        var actor = game.GameData.State.GetActorPlayerSEId(player.Id);
        var classic = game.GameData.Game?.FindPlayer(player.Id);
        var family = MatchFamilies.Current;
        return new(
            actor.Avatar()?.DisplayName ?? player.PlayerAvatar?.DisplayName ?? "",
            actor.GetPlayerStats()?.totalKill,
            actor is null ? "" : BestPlayer.WhyBest(actor),
            classic is null ? family?.ColorOf(actor) ?? Color.White : ClassicFigure.ColorOf(classic),
            classic is null ? null : family?.RoleOf(classic),
            game.HeroInRoom(player.Id)?.HeroAvatar is { } look ? IconManager.Instance.GetHeroIconSprite(look, isProfile: true) : null);
    }
}

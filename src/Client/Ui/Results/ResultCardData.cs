using Protocol.Rooms;

namespace Client;

/// <summary>What a result card shows of a player. It is saved for the card, which stays visible when the room has returned to its lobby.</summary>
/// <param name="Kills">Null in modes without shooting.</param>
/// <param name="WhyBest">Reason that the card gives if the player is the MVP.</param>
/// <param name="CardColor">Colour of the player or squad.</param>
public sealed record ResultCardData(string Name, int? Kills, string WhyBest, Color CardColor, (string Name, Color Color)? Role, Sprite? Face)
{
    public static ResultCardData Of(IPlayer player)
    {
        var game = GameManager.GetInstance();
        var actor = game.GameData.State.GetActorPlayerSEId(player.Id);
        // Null in actor-component rooms.
        var classic = game.GameData.Game?.FindPlayer(player.Id);
        var family = MatchFamilies.Current;
        string name = actor.Avatar()?.DisplayName ?? player.PlayerAvatar?.DisplayName ?? "";
        string whyBest = actor is null ? "" : BestPlayer.WhyBest(actor);
        var color = classic is null ? (family?.ColorOf(actor) ?? Color.White) : ClassicFigure.ColorOf(classic);
        var role = classic is null ? null : family?.RoleOf(classic);
        var face = game.HeroInRoom(player.Id)?.HeroAvatar is { } look ? IconManager.Instance.GetHeroIconSprite(look, isProfile: true) : null;
        return new(name, actor.GetPlayerStats()?.totalKill, whyBest, color, role, face);
    }
}

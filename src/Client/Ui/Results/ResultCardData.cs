using Protocol.Rooms;

namespace Client;

/// <summary>
/// What a result card shows of a player. The data is copied from the room, because the card stays visible after the room has returned to its lobby.
/// </summary>
/// <param name="Kills">Null in modes without shooting.</param>
/// <param name="WhyBest">Reason that the card gives if the player is the MVP.</param>
/// <param name="CardColor">Colour of the player or squad.</param>
public sealed record ResultCardData(string Name, int? Kills, string WhyBest, Color CardColor, (string Name, Color Color)? Role, Sprite? Face)
{
    public static ResultCardData Of(IPlayer player)
    {
        var game = GameManager.GetInstance();
        var family = MatchFamilies.Current;
        string name = player.PlayerAvatar?.DisplayName ?? "";
        var face = game.HeroInRoom(player.Id)?.HeroAvatar is { } look ? IconManager.Instance.GetHeroIconSprite(look, isProfile: true) : null;
        // A room is either a classic one or an actor-component room, so a player is found in only one of the two ways.
        if (game.GameData.Game?.FindPlayer(player.Id) is { } classic)
            return new(name, Kills: null, WhyBest: "", ClassicFigure.ColorOf(classic), family?.RoleOf(classic), face);

        // Null if the player is no longer known to the room.
        var actor = game.GameData.State.GetActorPlayerSEId(player.Id);
        string whyBest = actor is null ? "" : BestPlayer.WhyBest(actor);
        var color = family?.ColorOf(actor) ?? Color.White;
        return new(actor.Avatar()?.DisplayName ?? name, actor.GetPlayerStats()?.totalKill, whyBest, color, Role: null, face);
    }
}

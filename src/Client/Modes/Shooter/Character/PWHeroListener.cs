using Protocol.Rooms;

namespace Client;

/// <summary>Looks a character's player up again when his hero arrives.</summary>
public sealed class PWHeroListener : GameStateActorListener
{
    public Actor? Player { get; private set; }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.HERO) Player = gm.GameData.State.GetActorPlayer(Node.Get<Character>()?.PlayerId);
    }
}

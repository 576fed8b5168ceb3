using Protocol.Rooms;

namespace Client;

/// <summary>Looks up the character's player whenever the room adds a hero.</summary>
public sealed class PWHeroListener : GameStateActorListener
{
    public Actor? Player { get; private set; }

    protected override void OnActorCompAdded(ActorCompAddedEventArgs e)
    {
        if (e.CompAdded.Type == Types.HERO) Player = gm.GameData.State.GetActorPlayer(Node.Get<Character>()?.PlayerId);
    }
}

using Protocol.Rooms;

namespace Client;

/// <summary>Plays the ambient sound of the map until the winners are shown or the player leaves the match.</summary>
public sealed class AmbienceSoundScript : GameStateActorListener
{
    [Field] Node? mSoundContainer;

    public static AmbienceSoundScript? Instance { get; private set; }

    public void StopAmbienceSound() => (mSoundContainer ?? Node).Active = false;

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.STATUS && gm.GameData.State.MatchStatus() is Statuses.PW_SCORE_UPDATE or Statuses.PW_GAME_END) StopAmbienceSound();
    }
}

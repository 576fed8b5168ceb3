using Protocol.Rooms;

namespace Client;

/// <summary>A bush: who of mine stands in it is hidden and heals, and enemies in it lose their name and bars.</summary>
public sealed class PWBehindHidingScript : Component
{
    readonly HashSet<PWInputController> mInside = [];

    static GameManager Game => GameManager.GetInstance();

    protected override void OnTriggerEnter(Collider other)
    {
        // only the feet count, not the wide ring that bullets meet
        if (Visitor(other) is not { } controls || !mInside.Add(controls)) return;
        controls.IsHiding = true;
        if (controls.mainPlayer)
        {
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Bush_Rustle");
            IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_GRASS, 0);
        }
        Tell(controls, true);
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (Visitor(other) is not { } controls || !mInside.Remove(controls)) return;
        controls.IsHiding = false;
        Tell(controls, false);
    }

    static PWInputController? Visitor(Collider other) => other.IsAlive() && other.Node.Get<PWInputController>() is { } controls ? controls : null;

    /// <summary>Each client speaks for its own player and its own bots.</summary>
    static void Tell(PWInputController controls, bool hidden)
    {
        if (Game.GameData.State.GetActorPlayer(controls.playerID) is not { } player) return;
        if (!player.IsInMySquad()) controls.HideWhileHideInGrass(hidden);
        if ((player.IsMe() || player.IsMyBot()) && player.GetPlayerStats() is not { isKilled: true })
            player.SetPlayerHiddenComp(new PlayerHidden { isHidden = hidden }, player.IsBot());
    }
}

using Protocol.Rooms;

namespace Client;

/// <summary>A bush: who of mine stands in it is hidden and heals, and enemies in it lose their name and bars.</summary>
public sealed class PWBehindHidingScript : Component
{
    readonly HashSet<PWInputController> mInside = [];
    bool mCovers = true;

    /// <summary>The room hears of who is in it, and lets his health come back.</summary>
    [Field] public bool IsHealingSpot { get; set; } = true;
    [Field] public bool IsDisabledObjectForSpectator { get; set; } = true;

    static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>From now on it hides nobody from me; my bots still heal in it.</summary>
    public void Uncover()
    {
        mCovers = false;
        foreach (var controls in mInside)
            if (controls.IsAlive()) controls.ShowWhileUnHideFromGrass();
    }

    protected override void OnFirstFrame()
    {
        if (IsDisabledObjectForSpectator) PWBehindHidingManager.Instance?.AddListOfObject([this]);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (Visitor(other) is not { } controls || !mInside.Add(controls)) return;
        if (controls.mainPlayer && !controls.IsHiding)
        {
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Bush_Rustle");
            controls.Schedule(controls.ShowInGameOnboardGrassHealPrompt, GameSettingsManager.ConfigDetails.GassOnboardingDelay);
        }
        Count(controls, 1);
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (Visitor(other) is { } controls && mInside.Remove(controls)) Count(controls, -1);
    }

    /// <summary>Only the feet count, not the wide ring that bullets meet.</summary>
    static PWInputController? Visitor(Collider other) => other.IsAlive() ? other.Node.Get<PWInputController>() : null;

    /// <summary>Bushes touch: he is out in the open when he has left the last. Each client speaks for its own player and its own bots.</summary>
    void Count(PWInputController controls, int spots)
    {
        bool was = controls.IsHiding;
        controls.HidingSpots += spots;
        bool hidden = controls.Character.IsHidden = controls.IsHiding;
        if (hidden == was || !IsHealingSpot || Room.GetActorPlayer(controls.playerID) is not { } player) return;
        if (!hidden) controls.HidingSpotFeedback.Stop();
        else if (player.IsInMySquad()) controls.HidingSpotFeedback.Play();
        if (hidden && mCovers && !player.IsInMySquad() && !Room.MyPlayer().IsSpectator()) controls.HideWhileHideInGrass();
        else controls.ShowWhileUnHideFromGrass();
        if (player.IsPlayedHere() && player.GetCTFPlayer() is { isKilled: false })
            player.SetPlayerHiddenComp(new PlayerHidden { isHidden = hidden }, player.IsBot());
    }
}

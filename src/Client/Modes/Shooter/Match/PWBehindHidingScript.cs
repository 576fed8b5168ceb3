using Protocol.Rooms;

namespace Client;

/// <summary>A bush in which characters hide and heal. Enemies in it show neither name nor bars.</summary>
public sealed class PWBehindHidingScript : Component
{
    readonly HashSet<PWInputController> mInside = [];
    bool mHidesCharacters = true;

    /// <summary>True if the bush hides and heals characters.</summary>
    [Field] public bool IsHealingSpot { get; set; } = true;
    /// <summary>True if the bush hides nobody from spectators.</summary>
    [Field] public bool IsDisabledObjectForSpectator { get; set; } = true;

    static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>Lets the local player see the names and bars of all characters in the bush from now on. Characters still heal in it.</summary>
    public void Uncover()
    {
        mHidesCharacters = false;
        foreach (var controls in mInside)
            if (controls.IsAlive()) controls.ShowWhileUnHideFromGrass();
    }

    protected override void OnFirstFrame()
    {
        if (IsDisabledObjectForSpectator) PWBehindHidingManager.Instance?.AddListOfObject([this]);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (CharacterOf(other) is not { } controls || !mInside.Add(controls)) return;
        if (controls.mainPlayer && !controls.IsHiding)
        {
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Bush_Rustle");
            controls.Schedule(controls.ShowInGameOnboardGrassHealPrompt, GameSettingsManager.ConfigDetails.GassOnboardingDelay);
        }
        ChangeBushCount(controls, by: 1);
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (CharacterOf(other) is { } controls && mInside.Remove(controls)) ChangeBushCount(controls, by: -1);
    }

    /// <summary>The character that has the collider at its feet. Null for any other collider, such as the wide one that bullets hit.</summary>
    static PWInputController? CharacterOf(Collider other) => other.IsAlive() ? other.Node.Get<PWInputController>() : null;

    /// <summary>Counts the bushes that a character touches. Bushes overlap, so the character is hidden until it has left the last one.</summary>
    void ChangeBushCount(PWInputController controls, int by)
    {
        bool wasHidden = controls.IsHiding;
        controls.HidingSpots += by;
        bool hidden = controls.IsHiding;
        controls.Character.IsHidden = hidden;
        if (hidden != wasHidden && IsHealingSpot) OnHidingChanged(controls, hidden);
    }

    /// <summary>Shows that a character hides or has come out. The client that controls the character also reports it to the room.</summary>
    void OnHidingChanged(PWInputController controls, bool hidden)
    {
        if (Room.GetActorPlayer(controls.playerID) is not { } player) return;
        if (!hidden) controls.HidingSpotFeedback.Stop();
        else if (player.IsInMySquad()) controls.HidingSpotFeedback.Play();
        bool isMyEnemy = !player.IsInMySquad() && !Room.MyPlayer().IsSpectator();
        if (hidden && mHidesCharacters && isMyEnemy) controls.HideWhileHideInGrass();
        else controls.ShowWhileUnHideFromGrass();
        if (player.IsPlayedHere() && player.GetCTFPlayer() is { isKilled: false })
            player.SetPlayerHiddenComp(new PlayerHidden { isHidden = hidden }, player.IsBot());
    }
}

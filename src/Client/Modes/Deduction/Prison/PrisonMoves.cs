using Protocol.Rooms;

namespace Client;

/// <summary>How cops and robbers dress and move, and how one is locked up and let out.</summary>
sealed class PrisonMoves(PlayerController figure, Skeleton effects, Label rest)
{
    const float kShimmer = 0.45f, kShimmers = 0.2f;

    string mSkin = "";
    Tween? invincibilityTween;

    static GameManager Game => GameManager.GetInstance();

    bool IsCop => figure.Player is { IsDevil: true };
    bool IsCaptured => figure.Player is { IsCaptured: true };

    public string IdleClip => IsCaptured ? "captured_idle" : "idle";
    public string WalkClip => IsCaptured ? "captured_walk" : "walk_ver1";

    public void Dress(string? skin = null)
    {
        skin ??= IsCop ? "skin_police" : IsCaptured ? "robber_captured" : "skin_prisoner";
        if (skin == mSkin || figure.Player is not { } player) return;
        mSkin = skin;
        AvatarManager.Instance.SetCustomColorAndSkin(figure.Skeleton, player, skin);
    }

    /// <summary>Nobody can touch him for a moment.</summary>
    public void PlayerInvincibilityWithFX()
    {
        bool isSafe = figure.Player is { IsInvincible: true, IsAlive: true };
        if (isSafe == invincibilityTween is { IsPlaying: true }) return;
        invincibilityTween?.Stop();
        invincibilityTween = isSafe ? figure.Skeleton.FadeTo(kShimmer, kShimmers).Loop(-1, LoopKind.Back) : null;
        if (!isSafe) figure.Skeleton.Alpha = 1;
        rest.Node.Active = isSafe && figure.mainPlayer;
    }

    /// <summary>A cloud of dust; when it settles he is dressed for his cell.</summary>
    public void CaptureAnim()
    {
        effects.Node.Active = true;
        effects.Speed = 2;
        effects.Play(0, "Flight_Cloud", false).Completed += () =>
        {
            effects.Node.Active = false;
            effects.Speed = 1;
            Dress();
            figure.UpdatePlayerState(PlayerState.Idle);
            if (figure.mainPlayer && IsCaptured) GoToCell();
        };
    }

    /// <summary>Who was caught in there already stays where he is.</summary>
    void GoToCell()
    {
        if (MapThings.Layout is not { } map || map.MazeDoor?.Hold.Contains(figure.Node.WorldPosition) == true) return;
        figure.SpawnAt(SpawnPositionScript.GetCapturedSpawnPos(figure.Player), false);
    }

    public void ReleaseAnim() => figure.Skeleton.Play(0, "captured_release", false).Completed += () =>
    {
        Dress();
        figure.UpdatePlayerState(PlayerState.Idle);
    };
}

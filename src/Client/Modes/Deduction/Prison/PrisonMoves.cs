using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>The clothes and animations of cops and robbers, including capture and release.</summary>
sealed class PrisonMoves(PlayerController figure, Skeleton cloud, Skeleton glow, Node CooldownBgImage, Image sprtRendCooldown, Label textCooldown)
{
    const float kTintAlpha = 0.45f, kTintTime = 0.2f, kGlowSpeed = 1.6f;

    static readonly Color sCop = Color.Parse("#F9FCF3")!.Value, sRobber = Color.Parse("#F9FC7B")!.Value;

    const string CopIdleAnimKey = "idle", CopWalkAnimKey = "walk_ver1", CopRunAnimKey = "run";
    const string RobberIdleAnimKey = "idle", RobberWalkAnimKey = "walk_ver1", RobberRunAnimKey = "robber_run", RobberSpawnAnimKey = "spwan";
    const string CaptureIdleAnimKey = "captured_idle", CaptureWalkAnimKey = "captured_walk", CaptureReleaseAnimKey = "captured_release";

    string mSkin = "";
    bool mIsLocked;
    Tween? invincibilityTween;

    bool IsCop => figure.Player is { IsDevil: true };
    bool IsCaptured => figure.Player is { IsCaptured: true };

    public string IdleClip => Choose(cop: CopIdleAnimKey, captured: CaptureIdleAnimKey, free: RobberIdleAnimKey);
    public string WalkClip => Choose(cop: CopWalkAnimKey, captured: CaptureWalkAnimKey, free: RobberWalkAnimKey);
    public string SpawnClip => IsCop ? CopIdleAnimKey : RobberSpawnAnimKey;
    public string RunClip => IsCop ? CopRunAnimKey : RobberRunAnimKey;

    /// <summary>Returns the animation or skin for a cop, a captured robber or a free robber, whichever the player is.</summary>
    string Choose(string cop, string captured, string free)
    {
        if (IsCop) return cop;
        return IsCaptured ? captured : free;
    }

    /// <summary>Puts on the clothes that fit the player's role and state.</summary>
    public void Dress()
    {
        string skin = Choose(cop: "skin_police", captured: "robber_captured", free: "skin_prisoner");
        if (skin == mSkin || figure.Player is not { } player) return;
        mSkin = skin;
        AvatarManager.Instance.SetCustomColorAndSkin(figure.Skeleton, player, skin);
    }

    /// <summary>
    /// Shows effects and a sign while a robber can't be caught or released, or a cop can't catch anybody, and hides them afterwards. Other players see the
    /// effects, too, but the sign only on captured robbers.
    /// </summary>
    /// <param name="isCaptureRobber">True for robbers. While they are free, they also glow, so that cops see whom they can't catch.</param>
    public void PlayerInvincibilityWithFX(bool isCaptureRobber)
    {
        bool isSafe = figure.Player is { IsInvincible: true, IsAlive: true };
        // In the state Capture, a cloud of dust still hides the robber.
        bool isLocked = isSafe && IsCaptured && figure.pCurrPlayerState != PlayerState.Capture;
        bool isShownAsSafe = invincibilityTween is { IsPlaying: true };
        if (isSafe == isShownAsSafe && isLocked == mIsLocked) return;
        mIsLocked = isLocked;
        var color = isCaptureRobber ? sRobber : sCop;
        PulseIn(isSafe ? color : null);
        sprtRendCooldown.Color = color;
        bool isFreeAndSafe = isSafe && !IsCaptured;
        ShowSign(isLocked ? "LOCKED" : SignWhileFree(isFreeAndSafe, isCaptureRobber));
        ShowGlow(isFreeAndSafe && isCaptureRobber);
    }

    /// <summary>Term of the sign above a player who isn't captured; null for none. Only the player themselves sees it.</summary>
    string? SignWhileFree(bool isFreeAndSafe, bool isRobber)
    {
        if (!isFreeAndSafe || !figure.mainPlayer) return null;
        return isRobber ? "SAFE" : "HANDS_FULL";
    }

    /// <summary>Shows a sign above the figure; null to hide it.</summary>
    void ShowSign(string? term)
    {
        if (term != null) textCooldown.Term = term;
        CooldownBgImage.Active = term != null;
    }

    /// <summary>Lets the figure pulse in a colour; null to stop that.</summary>
    void PulseIn(Color? color)
    {
        invincibilityTween?.Stop();
        figure.Skeleton.Color = Color.White;
        invincibilityTween = color is { } tint ? figure.Skeleton.TintTo(tint with { A = kTintAlpha }, kTintTime).Loop(times: -1, LoopKind.Back) : null;
    }

    void ShowGlow(bool isShown)
    {
        glow.Node.Active = isShown;
        if (!isShown) return;
        glow.Speed = kGlowSpeed;
        glow.Play(track: 0, "invincible_glow", loop: true);
    }

    /// <summary>Plays a cloud of dust, then changes the robber's clothes. The local player also gets into the holding cell.</summary>
    public void CaptureAnim()
    {
        cloud.Node.Active = true;
        cloud.Speed = 2;
        cloud.Play(track: 0, "Flight_Cloud", loop: false).Completed += () =>
        {
            cloud.Node.Active = false;
            Dress();
            figure.UpdatePlayerState(PlayerState.Idle);
            if (figure.mainPlayer && IsCaptured) GoToCell();
        };
    }

    /// <summary>Moves the robber into the holding cell, unless they were caught inside it.</summary>
    void GoToCell()
    {
        // True if the robber was caught inside the cell and stays there.
        bool isSkipTelipot = MapThings.Layout?.IsInHoldingCell(figure.Node.WorldPosition) == true;
        var trCaptureRoom = isSkipTelipot ? figure.Node.WorldPosition : SpawnPositionScript.GetCapturedSpawnPos(figure.Player);
        figure.SpawnAt(trCaptureRoom, withAnimation: false);
    }

    public void ReleaseAnim() => figure.Skeleton.Play(track: 0, CaptureReleaseAnimKey, loop: false).Completed += () =>
    {
        Dress();
        figure.UpdatePlayerState(PlayerState.Idle);
    };
}

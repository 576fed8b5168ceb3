using Protocol.Rooms;

namespace Client;

/// <summary>
/// A player's figure on the screens at the start and end of a round. It can be a human, a ghost or a devil, and can turn from a human into a devil.
/// </summary>
public sealed class QZ_ImposterReveal : Component
{
    /// <summary>How a devil celebrates: with an entrance, dances and a last clip. After that, the devil idles.</summary>
    /// <param name="Dances">Number of dances; null if the devil goes on dancing.</param>
    sealed record Celebration(float FadeTime, string? Entrance, string Dance, int? Dances, string? LastClip);

    const int kNameLimit = 11, kDevilNameLimit = 14, kMinRunDistance = 300, kMaxRunDistance = 600;
    const float kRunTime = 2.5f, kRunGrowth = 0.5f, kGhostAlpha = 0.7f;
    const string kTransition = "devil_appear", kPetIdle = "idle", kPetHappy = "happy", kPetAngry = "angry", kPetSad = "sad";

    static readonly Color sMyNameColor = Color.Parse("#8BE04E")!.Value, sDevilNameColor = Color.Parse("#FF8FA0")!.Value,
        sDevilLightColor = Color.Parse("#FE3636")!.Value;

    [Field] Skeleton mHumanFace = null!;
    [Field] FadeGroup mHumanFaceCG = null!;
    /// <summary>The devil that the figure turns into. Null in modes without devils, as is the transition effect.</summary>
    [Field] Skeleton? mDevilFace;
    [Field] Skeleton? mTransitionSpine;
    [Field] PetUIController? mPetFace;
    [Field] Label mImposterName = null!;
    /// <summary>Plate behind the name, hidden together with it.</summary>
    [Field] Node? mNamePlate;
    [Field] Image? mSpotLightCone;
    /// <summary>Images that take the player's colour.</summary>
    [Field] List<Image> mColored = [];
    /// <summary>True if the human figure stays visible beside the devil, as a reflection in a mirror.</summary>
    [Field] bool mKeepsFace;
    /// <summary>True to show the player's plain character instead of the chosen hero, as in the playground.</summary>
    [Field] bool mIsPlain;

    Player? player;
    Vector2? mHomePosition;

    Node NameNode => mNamePlate ?? mImposterName.Node;

    /// <summary>Turns the human figure. With a scale of 1, it looks left.</summary>
    public bool LooksRight { set => mHumanFace.ScaleX = value ? -1 : 1; }

    public void ResetUI()
    {
        Tween.StopAll(mHumanFace.Node);
        mHomePosition ??= mHumanFace.Rect.Position;
        mHumanFace.Rect.Position = mHomePosition.Value;
        mHumanFaceCG.Alpha = 0;
        mDevilFace?.Alpha = 0;
        if (mSpotLightCone != null)
        {
            mSpotLightCone.Alpha = 0;
            mSpotLightCone.Node.Active = true;
        }
        SetPlayerName(shouldShowName: false, isImposter: false, named: null);
        mTransitionSpine?.Node.Active = false;
        mPetFace?.Show(pet: null);
        Node.Active = true;
        foreach (var part in mColored) part.Alpha = 0;
    }

    public void ShowHumanFace(Player playerInfo, string animKey, bool shouldShowSpotLight, Action? onAnimCompleted, float humanFaceFadeInTime,
        bool shouldShowName)
    {
        Assign(playerInfo);
        ShowFigure(playerInfo, animKey);
        mPetFace?.ShowOwnPet(playerInfo, kPetIdle);
        mHumanFaceCG.FadeTo(1, humanFaceFadeInTime).OnEnd(() =>
        {
            SetPlayerName(shouldShowName, isImposter: false, playerInfo);
            if (shouldShowSpotLight) FadeSpotlight(alpha: 1, time: 0.5f, onAnimCompleted);
            else onAnimCompleted?.Invoke();
        });
    }

    public void ShowHumanWinAnim(Player playerInfo, string animStartName, string animationEndName, Action? onAnimComplete, bool shouldShowName) =>
        ShowEnd(playerInfo, animStartName, animationEndName, kPetHappy, onAnimComplete, shouldShowName);

    public void ShowSRDefeatAnim(Player playerInfo, string animStartName, string animationEndName, Action? onAnimComplete, bool shouldShowName) =>
        ShowEnd(playerInfo, animStartName, animationEndName, kPetSad, onAnimComplete, shouldShowName);

    public void FlashSpotLight(Action? onAnimCompleted) => FadeSpotlight(alpha: 1, time: 0.5f, () => FadeSpotlight(alpha: 0, time: 0.2f, onAnimCompleted));

    /// <summary>Shows the player's human figure, then lets the devil appear.</summary>
    public void ShowImposter(Player imposterInfo, Action? onImposterRevealed, string devilAnimKey, string then)
    {
        Assign(imposterInfo);
        mHumanFace.Show(imposterInfo, "idle_store").Forget();
        mPetFace?.ShowOwnPet(imposterInfo, kPetAngry);
        mHumanFaceCG.FadeTo(1, 0.5f).OnEnd(() => FadeSpotlight(alpha: 1, time: 0.5f, Transform));

        void Transform() => TurnIntoDevil(delay: 1, devilDelay: 0.2f, devilFadeTime: 1, devilAnimKey, then, onImposterRevealed);
    }

    /// <summary>Turns a figure that is already visible into a devil.</summary>
    public void ShowImposterInHideAndSeek(Player imposterInfo, Action? onImposterRevealed)
    {
        const float delay = 1;
        player = imposterInfo;
        mPetFace?.PlayPetAnimation(kPetAngry, loop: true);
        FadeSpotlight(alpha: 1, time: 1, () =>
        {
            TurnIntoDevil(delay, devilDelay: 0.2f, devilFadeTime: 0.2f, "devil_reveal1", "devil_idle", onImposterRevealed);
            Schedule(TurnSpotlightRed, delay);
        });

        void TurnSpotlightRed()
        {
            if (mSpotLightCone == null) return;
            // The colour includes the opacity, which stays as it is.
            float alpha = mSpotLightCone.Alpha;
            mSpotLightCone.Color = sDevilLightColor with { A = alpha };
        }
    }

    /// <summary>Startles the figure, which then runs away if told to.</summary>
    public void ShowRemoteThrowAndRunAnim(bool shouldRun, bool runRightSide, Action? OnStartOfRunAnim)
    {
        if (!shouldRun)
        {
            mHumanFace.Play(track: 0, "scare2", loop: false);
            return;
        }
        // The pet doesn't run away. It stays and is angry.
        mPetFace?.PlayPetAnimation(kPetAngry, loop: true);
        mHumanFace.Play(track: 0, "scare1", loop: false).Completed += () =>
        {
            mHumanFace.Play(track: 0, "scare1_run", loop: true);
            var from = mHumanFace.Node.Position;
            float aside = App.Random.Next(kMinRunDistance, kMaxRunDistance);
            float down = App.Random.Next(kMinRunDistance, kMaxRunDistance);
            float endX = runRightSide ? from.X + aside : from.X - aside;
            mHumanFace.Node.ScaleTo(mHumanFace.Node.Scale.X + kRunGrowth, mHumanFace.Node.Scale.Y + kRunGrowth, kRunTime);
            // When the figure has arrived, the clip runs one last time and then stops.
            mHumanFace.Node.MoveTo(endX, from.Y - down, kRunTime).OnEnd(() => mHumanFace.Play(track: 0, "scare1_run", loop: false));
            OnStartOfRunAnim?.Invoke();
        };
    }

    public void ShowImposterInGameEndScreenOriginalMode(Player imposterInfo, Action? onImposterRevealed)
    {
        // A devil who was caught doesn't transform.
        if (imposterInfo.IsDead)
        {
            ShowGhost(imposterInfo, kPetAngry, onImposterRevealed, shouldShowName: true);
            return;
        }
        Assign(imposterInfo);
        mHumanFace.Show(imposterInfo, "idle_store").Forget();
        mPetFace?.ShowOwnPet(imposterInfo, kPetAngry);
        mHumanFaceCG.FadeTo(1, 0.5f).OnEnd(() =>
            TurnIntoDevil(delay: 1, devilDelay: 0.4f, devilFadeTime: 1, "devil_victory_start", "devil_victory_loop", onImposterRevealed));
    }

    public void ShowImposterWinAnimInHideAndSeek(Player imposter, int imposterIndex, int winVariationType, Action? onDevilShown)
    {
        Assign(imposter);
        mPetFace?.ShowOwnPet(imposter, kPetAngry);
        var devil = mDevilFace!;
        // The devils beside the first one face the other way.
        devil.ScaleX = imposterIndex == 0 ? 1 : -1;
        var celebration = CelebrationOf(winVariationType);
        devil.FadeTo(1, celebration.FadeTime);
        SetPlayerName(shouldShowName: true, isImposter: true, imposter);
        if (celebration.Entrance == null) Dance();
        else devil.Play(track: 0, celebration.Entrance, loop: false).Completed += Dance;

        void Dance()
        {
            onDevilShown?.Invoke();
            int done = 0;
            // Called after each dance.
            devil.Play(track: 0, celebration.Dance, loop: true).Completed += () =>
            {
                done++;
                if (done == celebration.Dances) EndDance();
            };
        }

        void EndDance()
        {
            if (celebration.LastClip != null)
            {
                devil.Play(track: 0, celebration.LastClip, loop: false);
            }
            else
            {
                // Without this, the queued clip would only begin after one more dance.
                devil.Clear(track: 0);
            }
            devil.Queue(track: 0, "devil_idle", loop: true);
        }
    }

    static Celebration CelebrationOf(int winVariationType) => winVariationType switch
    {
        1 => new(FadeTime: 0, Entrance: "devil_win4", Dance: "devil_win", Dances: 6, LastClip: "devil_win5"),
        2 => new(FadeTime: 0.5f, Entrance: "devil_win6", Dance: "devil_win7", Dances: 12, LastClip: null),
        _ => new(FadeTime: 0.5f, Entrance: null, Dance: "devil_win9", Dances: null, LastClip: null),
    };

    public void SetPlayerName(bool shouldShowName, bool isImposter, Player? named)
    {
        int maxNameLength = isImposter ? kDevilNameLimit : kNameLimit;
        var humanNameColor = named is { IsMe: true } ? sMyNameColor : Color.White;
        mImposterName.Text = shouldShowName ? ClassicLooks.NameOf(named, maxNameLength) : "";
        mImposterName.Color = isImposter ? sDevilNameColor : humanNameColor;
        mNamePlate?.Active = shouldShowName;
    }

    /// <summary>World positions of the figure and of its name.</summary>
    public List<Vector2> GetmHumanFacePos() => [mHumanFace.Node.WorldPosition, NameNode.WorldPosition];

    /// <summary>Lets the opponent in the marble game walk up to the local player, then shows the opponent's name.</summary>
    /// <param name="pos">World position of the local player's figure.</param>
    /// <param name="posText">World position of the local player's name.</param>
    public void PlayWalkAnimation(Vector2 pos, Vector2 posText)
    {
        const float aside = 380, time = 1;
        NameNode.WorldPosition = posText with { X = posText.X + aside };
        mHumanFace.Play(track: 0, "squid_walk1", loop: true);
        mHumanFace.Node.FlyTo(pos.X + aside, pos.Y, time).With(Ease.Linear).OnEnd(() =>
        {
            mHumanFace.Play(track: 0, "marble_idle_red", loop: true);
            SetPlayerName(shouldShowName: true, isImposter: false, player);
        });
    }

    void ShowFigure(Player who, string clip, string? then = null)
    {
        if (mIsPlain)
        {
            mHumanFace.ShowPlain(who, clip, loop: then == null);
            if (then != null) mHumanFace.Queue(track: 0, then, loop: true);
            return;
        }
        if (then == null) mHumanFace.Show(who, clip).Forget();
        else mHumanFace.Show(who, clip, then).Forget();
    }

    void Assign(Player playerInfo)
    {
        ResetUI();
        player = playerInfo;
        var color = ClassicFigure.ColorOf(playerInfo);
        foreach (var part in mColored) part.Color = color;
    }

    void ShowEnd(Player playerInfo, string start, string end, string petMood, Action? done, bool shouldShowName)
    {
        if (playerInfo.IsDead)
        {
            ShowGhost(playerInfo, petMood, done, shouldShowName);
            return;
        }
        Assign(playerInfo);
        ShowFigure(playerInfo, start, end);
        FadeIn(playerInfo, alpha: 1, petMood, done, shouldShowName);
    }

    /// <summary>Shows a dead player as a translucent ghost, which has a clip of its own.</summary>
    void ShowGhost(Player ghost, string petMood, Action? done, bool shouldShowName)
    {
        Assign(ghost);
        ShowFigure(ghost, "sprite_idle");
        FadeIn(ghost, kGhostAlpha, petMood, done, shouldShowName);
    }

    /// <summary>Shows the pet and fades in the figure. The name follows when the figure is visible.</summary>
    void FadeIn(Player playerInfo, float alpha, string petMood, Action? done, bool shouldShowName)
    {
        mPetFace?.ShowOwnPet(playerInfo, petMood);
        mHumanFaceCG.FadeTo(alpha, 0.2f).OnEnd(() =>
        {
            SetPlayerName(shouldShowName, isImposter: false, playerInfo);
            done?.Invoke();
        });
    }

    void FadeSpotlight(float alpha, float time, Action? then)
    {
        if (mSpotLightCone == null) Schedule(() => then?.Invoke(), time);
        else mSpotLightCone.FadeTo(alpha, time).OnEnd(() => then?.Invoke());
    }

    void TurnIntoDevil(float delay, float devilDelay, float devilFadeTime, string first, string then, Action? done)
    {
        Schedule(() =>
        {
            if (!mKeepsFace) mHumanFaceCG.FadeTo(0, 0.3f);
            mTransitionSpine!.Node.Active = true;
            mTransitionSpine.Play(track: 0, kTransition, loop: false).Completed += () => mTransitionSpine.Node.Active = false;
            mDevilFace!.Play(track: 0, first, loop: false);
            mDevilFace.Queue(track: 0, then, loop: true);
            SetPlayerName(shouldShowName: true, isImposter: true, player);
            mDevilFace.FadeTo(1, devilFadeTime).After(devilDelay).OnEnd(() => done?.Invoke());
        }, delay);
    }
}

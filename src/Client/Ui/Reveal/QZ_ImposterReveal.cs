using Protocol.Rooms;

namespace Client;

/// <summary>One player on his stand, at the start of a round and at its end: as himself, or turning into a devil.</summary>
public sealed class QZ_ImposterReveal : Component
{
    const int kNameLimit = 11, kDevilNameLimit = 14, kNearest = 300, kFarthest = 600;
    const float kRunTime = 2.5f, kRunGrowth = 0.5f;
    const string kAppears = "devil_appear", kPetIdle = "idle", kPetHappy = "happy", kPetAngry = "angry", kPetSad = "sad";

    static readonly Color sMine = Color.Parse("#8BE04E")!.Value, sRed = Color.Parse("#FF8FA0")!.Value, sWatched = Color.Parse("#FE3636")!.Value;

    [Field] Skeleton mHumanFace = null!;
    [Field] FadeGroup mHumanFaceCG = null!;
    /// <summary>Where nobody is a devil there is none, nor what changes him.</summary>
    [Field] Skeleton? mDevilFace;
    [Field] Skeleton? mTransitionSpine;
    [Field] PetUIController? mPetFace;
    [Field] Label mImposterName = null!;
    /// <summary>Hidden as long as nobody's name is on it.</summary>
    [Field] Node? mNamePlate;
    [Field] Image? mSpotLightCone;
    /// <summary>They take the player's colour.</summary>
    [Field] List<Image> mColored = [];
    /// <summary>In the mirror a devil keeps the face that the others see.</summary>
    [Field] bool mKeepsFace;
    /// <summary>In the playground nobody comes as his hero.</summary>
    [Field] bool mIsPlain;

    Player? player;
    Vector2? mStandsAt;

    Node NameNode => mNamePlate ?? mImposterName.Node;

    public bool LooksRight { set => mHumanFace.ScaleX = value ? -1 : 1; }

    public void ResetUI()
    {
        Tween.StopAll(mHumanFace.Node);
        mHumanFace.Rect.Position = mStandsAt ??= mHumanFace.Rect.Position;
        mHumanFaceCG.Alpha = 0;
        mDevilFace?.Alpha = 0;
        if (mSpotLightCone != null) (mSpotLightCone.Alpha, mSpotLightCone.Node.Active) = (0, true);
        SetPlayerName(false, false, null);
        mTransitionSpine?.Node.Active = false;
        mPetFace?.Show(null);
        Node.Active = true;
        foreach (var part in mColored) part.Alpha = 0;
    }

    public void ShowHumanFace(Player playerInfo, string animKey, bool shouldShowSpotLight, Action? onAnimCompleted, float humanFaceFadeInTime,
        bool shouldShowName)
    {
        Take(playerInfo);
        Dress(playerInfo, animKey);
        mPetFace?.HopBeside(playerInfo, kPetIdle);
        mHumanFaceCG.FadeTo(1, humanFaceFadeInTime).OnEnd(() =>
        {
            SetPlayerName(shouldShowName, false, playerInfo);
            if (shouldShowSpotLight) Light(1, 0.5f, onAnimCompleted);
            else onAnimCompleted?.Invoke();
        });
    }

    public void ShowHumanWinAnim(Player playerInfo, string animStartName, string animationEndName, Action? onAnimComplete, bool shouldShowName) =>
        ShowEnd(playerInfo, animStartName, animationEndName, kPetHappy, onAnimComplete, shouldShowName);

    public void ShowSRDefeatAnim(Player playerInfo, string animStartName, string animationEndName, Action? onAnimComplete, bool shouldShowName) =>
        ShowEnd(playerInfo, animStartName, animationEndName, kPetSad, onAnimComplete, shouldShowName);

    public void FlashSpotLight(Action? onAnimCompleted) => Light(1, 0.5f, () => Light(0, 0.2f, onAnimCompleted));

    /// <summary>He stands in the light as everybody knows him, and turns into what he is.</summary>
    public void ShowImposter(Player imposterInfo, Action? onImposterRevealed, string devilAnimKey, string then)
    {
        Take(imposterInfo);
        mHumanFace.Show(imposterInfo, "idle_store").Forget();
        mPetFace?.HopBeside(imposterInfo, kPetAngry);
        mHumanFaceCG.FadeTo(1, 0.5f).OnEnd(() => Light(1, 0.5f, () => Change(1, 0.2f, 1, devilAnimKey, then, onImposterRevealed)));
    }

    /// <summary>The same, for somebody who already stands in the row.</summary>
    public void ShowImposterInHideAndSeek(Player imposterInfo, Action? onImposterRevealed)
    {
        player = imposterInfo;
        mPetFace?.PlayPetAnimation(kPetAngry, loop: true);
        Light(1, 1, () =>
        {
            Change(1, 0.2f, 0.2f, "devil_reveal1", "devil_idle", onImposterRevealed);
            Schedule(() => mSpotLightCone?.Color = sWatched with { A = mSpotLightCone.Alpha }, 1);
        });
    }

    public void ShowRemoteThrowAndRunAnim(bool shouldRun, bool runRightSide, Action? OnStartOfRunAnim)
    {
        if (!shouldRun)
        {
            mHumanFace.Play(0, "scare2", false);
            return;
        }
        // the pet is the braver one: it stays and scolds
        mPetFace?.PlayPetAnimation(kPetAngry, loop: true);
        mHumanFace.Play(0, "scare1", false).Completed += () =>
        {
            mHumanFace.Play(0, "scare1_run", true);
            var from = mHumanFace.Node.Position;
            float side = App.Random.Next(kNearest, kFarthest) * (runRightSide ? 1 : -1), down = App.Random.Next(kNearest, kFarthest);
            mHumanFace.Node.ScaleTo(mHumanFace.Node.Scale.X + kRunGrowth, mHumanFace.Node.Scale.Y + kRunGrowth, kRunTime);
            mHumanFace.Node.MoveTo(from.X + side, from.Y - down, kRunTime).OnEnd(() => mHumanFace.Play(0, "scare1_run", false));
            OnStartOfRunAnim?.Invoke();
        };
    }

    public void ShowImposterInGameEndScreenOriginalMode(Player imposterInfo, Action? onImposterRevealed)
    {
        Take(imposterInfo);
        mHumanFace.Show(imposterInfo, "idle_store").Forget();
        // A devil who was caught stays as he is, and floats.
        if (imposterInfo.IsDead)
        {
            ShowEnd(imposterInfo, "", "", kPetAngry, onImposterRevealed, true);
            return;
        }
        mPetFace?.HopBeside(imposterInfo, kPetAngry);
        mHumanFaceCG.FadeTo(1, 0.5f).OnEnd(() => Change(1, 0.4f, 1, "devil_victory_start", "devil_victory_loop", onImposterRevealed));
    }

    public void ShowImposterWinAnimInHideAndSeek(Player imposter, int imposterIndex, int winVariationType, Action? onDevilShown)
    {
        Take(imposter);
        mPetFace?.HopBeside(imposter, kPetAngry);
        var devil = mDevilFace!;
        devil.ScaleX = imposterIndex == 0 ? 1 : -1;
        devil.FadeTo(1, winVariationType == 1 ? 0 : 0.5f);
        SetPlayerName(true, true, imposter);
        var (first, loop, rounds, last) = winVariationType switch
        {
            1 => ("devil_win4", "devil_win", 6, "devil_win5"),
            2 => ("devil_win6", "devil_win7", 12, ""),
            _ => ("", "devil_win9", 0, ""),
        };
        if (first.Length == 0) Dance();
        else devil.Play(0, first, false).Completed += Dance;

        void Dance()
        {
            onDevilShown?.Invoke();
            int done = 0;
            devil.Play(0, loop, true).Completed += () =>
            {
                if (++done != rounds) return;
                if (last.Length > 0) devil.Play(0, last, false);
                else devil.Clear(0);
                devil.Queue(0, "devil_idle", true);
            };
        }
    }

    public void SetPlayerName(bool shouldShowName, bool isImposter, Player? named)
    {
        mImposterName.Text = shouldShowName ? ClassicLooks.NameOf(named, isImposter ? kDevilNameLimit : kNameLimit) : "";
        mImposterName.Color = isImposter ? sRed : named is { IsMe: true } ? sMine : Color.White;
        mNamePlate?.Active = shouldShowName;
    }

    public List<Vector2> GetmHumanFacePos() => [mHumanFace.Node.WorldPosition, NameNode.WorldPosition];

    /// <summary>My opponent at marbles comes and stands before me; then one reads who he is.</summary>
    /// <param name="pos">Where I stand.</param>
    /// <param name="posText">Where my name stands.</param>
    public void PlayWalkAnimation(Vector2 pos, Vector2 posText)
    {
        const float aside = 380, time = 1;
        NameNode.WorldPosition = posText with { X = posText.X + aside };
        mHumanFace.Play(0, "squid_walk1", true);
        mHumanFace.Node.FlyTo(pos.X + aside, pos.Y, time).With(Ease.Linear).OnEnd(() =>
        {
            mHumanFace.Play(0, "marble_idle_red", true);
            SetPlayerName(true, false, player);
        });
    }

    void Dress(Player who, string clip, string? then = null)
    {
        if (!mIsPlain) (then == null ? mHumanFace.Show(who, clip) : mHumanFace.Show(who, clip, then)).Forget();
        else
        {
            mHumanFace.ShowPlain(who, clip, then == null);
            if (then != null) mHumanFace.Queue(0, then, true);
        }
    }

    void Take(Player playerInfo)
    {
        ResetUI();
        player = playerInfo;
        var color = ClassicFigure.ColorOf(playerInfo);
        foreach (var part in mColored) part.Color = color;
    }

    void ShowEnd(Player playerInfo, string start, string end, string petMood, Action? done, bool shouldShowName)
    {
        Take(playerInfo);
        if (playerInfo.IsDead) Dress(playerInfo, "sprite_idle");
        else Dress(playerInfo, start, end);
        mPetFace?.HopBeside(playerInfo, petMood);
        mHumanFaceCG.FadeTo(playerInfo.IsDead ? 0.7f : 1, 0.2f).OnEnd(() =>
        {
            SetPlayerName(shouldShowName, false, playerInfo);
            done?.Invoke();
        });
    }

    void Light(float alpha, float time, Action? then)
    {
        if (mSpotLightCone == null) Schedule(() => then?.Invoke(), time);
        else mSpotLightCone.FadeTo(alpha, time).OnEnd(() => then?.Invoke());
    }

    void Change(float after, float devilAfter, float devilTime, string first, string then, Action? done)
    {
        Schedule(() =>
        {
            if (!mKeepsFace) mHumanFaceCG.FadeTo(0, 0.3f);
            mTransitionSpine!.Node.Active = true;
            mTransitionSpine.Play(0, kAppears, false).Completed += () => mTransitionSpine.Node.Active = false;
            mDevilFace!.Play(0, first, false);
            mDevilFace.Queue(0, then, true);
            SetPlayerName(true, true, player);
            mDevilFace.FadeTo(1, devilTime).After(devilAfter).OnEnd(() => done?.Invoke());
        }, after);
    }
}

using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// Checks several times a second in which room the local player is, and what they can use, report or catch there. In cops and robbers, also checks in every
/// frame whom the player touches.
/// </summary>
public sealed class PlayerRange : Component
{
    const float kCheckInterval = 0.2f;
    const int kNameLength = 14;

    /// <summary>Distance within which a cop sees the outline of the nearest robber.</summary>
    const float kOutlineRange = 5;

    PlayerController playerController = null!;
    PlayerController? mTarget;
    float fDelay = kCheckInterval, mTouchDelay;
    int? mRoomId;
    bool isShowExclaimMark;

    static float killRange => Game.DeductionRules.Reach.Kill;
    static float reportBodyRange => Game.DeductionRules.Reach.Report;
    static float captureRange => MatchRules.Of<CopsRules>().Catch.Reach;
    static float releaseRange => captureRange;
    static GameManager Game => GameManager.GetInstance();
    static ButtonManager? Buttons => ButtonManager.Instance;
    static IEnumerable<PlayerController> Others => MatchPeople.All.Where(figure => !figure.mainPlayer);

    protected override void OnCreated() => playerController = Node.Get<PlayerController>()!;

    protected override void OnLateFrame()
    {
        fDelay -= Clock.Delta;
        mTouchDelay -= Clock.Delta;
        if (playerController.Player is not { } me || Buttons is null || MazeManagerScript.IsInRace) return;
        // Checked in every frame, since two players who run towards each other could pass each other between two checks.
        if (mTouchDelay <= 0 && Game.Mode == GameMode.COPS_N_ROBBERS)
        {
            bool hasTouched = Touch(me, Node.WorldPosition);
            if (hasTouched) mTouchDelay = kCheckInterval;
        }
        if (fDelay > 0) return;
        fDelay = kCheckInterval;
        RaysShoot(me, Node.WorldPosition);
    }

    /// <summary>Updates the room name, the warnings, the buttons and the outlines for what is around the local player.</summary>
    void RaysShoot(Player me, Vector2 feet)
    {
        var room = MapThings.RoomAt(feet + Feet.ToMiddle);
        int id = room?.eRoomId ?? -1; // -1 outside all rooms
        InGameManager.Instance?.UpdateRoomName(room is null ? "" : QZ_UtilityClass.GetRoomName(id), id);
        if (me.IsSpectator) return;
        if (id != mRoomId)
        {
            mRoomId = id;
            ActionableObjectManager.HideAndShowCollider(id);
            VentManager.Instance?.HideAndShowCollider(id);
        }
        WarnByPet(me, feet);
        // The panel of a mini-game covers the view, so it warns the player itself.
        if (QZ_MiniTasksManager.mInstance is { mCurrentActiveMiniTask: not QZMiniTasks.eNone } panel)
        {
            bool isInDanger = playerController.petController is { IsWarning: true } || IsHunterInSight(me);
            panel.WarnOfHunter(isInDanger);
        }
        OfferNearest(me, feet + Feet.ToMiddle);
        CheckAndShowReportBodyButton(me, feet);
        if (!me.IsDevil) return;
        if (Game.Mode == GameMode.COPS_N_ROBBERS)
        {
            var robber = CanTouch(me) ? Nearest(CatchableRobbers, feet, kOutlineRange) : null;
            ShowTarget(robber, isReady: true);
        }
        else ChooseVictim(me, feet);
    }

    /// <summary>Makes the player's pet bark and show a warning while a hunter is near.</summary>
    void WarnByPet(Player me, Vector2 feet)
    {
        float petRange = Game.DeductionRules.Reach.Pet;
        bool canBeHunted = me is { IsDevil: false, IsAlive: true };
        bool isNear = petRange > 0 && canBeHunted && Others.Any(IsHunterNear);
        if (isNear == isShowExclaimMark) return;
        isShowExclaimMark = isNear;
        if (playerController.petController is not { } pet) return;
        if (isNear)
        {
            pet.PlayBarkAnim(isLong: true);
            pet.ShowExclaimMark();
        }
        else pet.HideExclaimMark();

        bool IsHunterNear(PlayerController other) =>
            other.Player is { IsDevil: true, IsSpectator: false } && Vector2.Distance(feet, other.Node.WorldPosition) <= petRange;
    }

    /// <summary>Whether a hunter is in sight, in modes where everybody knows the hunters.</summary>
    static bool IsHunterInSight(Player me)
    {
        bool areHuntersKnown = Game.Mode is GameMode.HIDE_N_SEEK or GameMode.COPS_N_ROBBERS;
        if (!areHuntersKnown || me is not { IsDevil: false, IsAlive: true }) return false;
        return Others.Any(other => other.Player is { IsDevil: true } && GameSceneManager.Instance?.People.Sees(other.Node.WorldPosition) == true);
    }

    /// <summary>Adjusts the glow of all objects to the player's distance, and offers the nearest usable one on the use button.</summary>
    static void OfferNearest(Player me, Vector2 middle)
    {
        ActionableObject? best = null;
        float bestDistance = 0;
        foreach (var thing in Things())
        {
            bool isUsable = (thing.IsInSameRoom || HidesMe(thing)) && thing.IsFor(me);
            if (!isUsable)
            {
                thing.SetMaterial(isOn: false);
                continue;
            }
            float distance = thing.ReachFrom(middle);
            // Despite its name, this only adjusts the glow.
            thing.ActionOnObject(distance);
            if (!thing.IsInReach(distance) || !IsAllowed(thing)) continue;
            if (best != null && !IsBetterOffer(thing, distance, best, bestDistance)) continue;
            best = thing;
            bestDistance = distance;
        }
        if (best != null) Buttons!.UseButtonEnable(best);
        else Buttons!.UseButtonDisable();
    }

    /// <summary>Whether the local player is hiding in this object.</summary>
    static bool HidesMe(ActionableObject thing) =>
        HiddenManager.Instance?.hiddenAt is { } hiddenAt && thing.Owner is HiddenScript place && $"{place.iHiddenId}" == hiddenAt;

    /// <summary>Whether the player can use an object now. From a vent or a hiding place they can only get out.</summary>
    static bool IsAllowed(ActionableObject thing)
    {
        if (VentManager.Instance is { isVenting: true } && thing.buttonType != ButtonType.VENT) return false;
        return HiddenManager.Instance?.hiddenAt is null || HidesMe(thing);
    }

    /// <summary>Whether an object is offered in place of another one. Cameras and the admin table come last, however near they are.</summary>
    static bool IsBetterOffer(ActionableObject thing, float distance, ActionableObject other, float otherDistance)
    {
        if (IsLookout(thing) != IsLookout(other)) return IsLookout(other);
        return distance <= otherDistance;
    }

    static bool IsLookout(ActionableObject thing) => thing.buttonType is ButtonType.ADMIN or ButtonType.SECURITY_CAM;

    static IEnumerable<ActionableObject> Things() => ActionableObjectManager.gameTaskList.Concat(VentManager.Instance?.Vents.Select(vent => vent.Thing) ?? []);

    static void CheckAndShowReportBodyButton(Player me, Vector2 feet)
    {
        if (Game.Mode != GameMode.MURDER_MYSTERY) return;
        var bodies = Game.GameObjectData.DeadbodyDict.Values.OfType<DeadbodyScript>();
        var bodyInReach = me.IsDead ? null : bodies.FirstOrDefault(body => body.IsAlive() && IsAtHand(feet, body.Node.WorldPosition, reportBodyRange));
        if (bodyInReach != null) Buttons!.ReportButtonEnable(bodyInReach.PlayerId);
        else Buttons!.ReportButtonDisable();
    }

    /// <summary>Lets a cop catch a robber whom they touch, or a robber free a captured one.</summary>
    /// <returns>True if somebody was caught or freed, or was found to have a shield.</returns>
    bool Touch(Player me, Vector2 feet)
    {
        if (!CanTouch(me)) return false;
        return me.IsDevil ? Catch(feet) : Free(feet);
    }

    static bool CanTouch(Player me) => me is { IsSpectator: false, IsCaptured: false, IsInvincible: false, IsDead: false };

    /// <summary>The free robbers who are neither invincible nor protected by a shield.</summary>
    static IEnumerable<PlayerController> CatchableRobbers => Robbers(areCaptured: false).Where(robber => !robber.hasPetPowerActive);

    /// <summary>Catches the nearest robber in reach. If all of them have a shield, tells the cop so. Returns false if nobody is in reach.</summary>
    bool Catch(Vector2 feet)
    {
        if (Nearest(CatchableRobbers, feet, captureRange) is { } robber)
        {
            robber.CapturePlayer();
            // After a catch the cop stands still for a moment, unless a pet's power removes the pause.
            if (!playerController.IsOnSpree) StandStill();
            return true;
        }
        // Nobody without a shield is in reach, so a robber who is found here has one.
        if (Nearest(Robbers(areCaptured: false), feet, captureRange)?.Player is not { } shielded) return false;
        // The explanation doesn't replace another message.
        if (InGameManager.Instance is { IsMessageShown: false }) ButtonManager.ShowShieldMessage(shielded);
        return true;
    }

    void StandStill()
    {
        playerController.isCopCaptureRobberAminEnable = true;
        Schedule(SetCopCaptureRobberAminEnableToFalse, after: 0.5f);
    }

    static bool Free(Vector2 feet)
    {
        if (Nearest(Robbers(areCaptured: true), feet, releaseRange)?.Player is not { } robber)
        {
            ExplainLock(feet);
            return false;
        }
        Game.SFS.ReleasePlayer(robber);
        return true;
    }

    /// <summary>Tells a robber that the captured friend they touch can't be freed yet, unless a temporary message is shown.</summary>
    static void ExplainLock(Vector2 feet)
    {
        if (InGameManager.Instance is not { IsTemporaryMessageShown: false } messages) return;
        // For some seconds after the capture, prisoners are invincible, and can't be freed.
        var locked = Others.Where(figure => figure.Player is { IsDevil: false, IsAlive: true, IsInvincible: true, IsCaptured: true });
        if (Nearest(locked, feet, releaseRange)?.Player is not { } friend) return;
        messages.InitConsoleMessage(ScriptLocalization.Format("STILL_LOCKED", ClassicLooks.NameOf(friend, kNameLength)), showDelay: 0, hideDelay: 3);
    }

    static IEnumerable<PlayerController> Robbers(bool areCaptured) => Others.Where(figure =>
        figure.Player is { IsDevil: false, IsAlive: true, IsInvincible: false } robber && robber.IsCaptured == areCaptured);

    void SetCopCaptureRobberAminEnableToFalse() => playerController.isCopCaptureRobberAminEnable = false;

    void ChooseVictim(Player me, Vector2 feet)
    {
        bool canHunt = !me.IsDead && VentManager.Instance is not { isVenting: true };
        var victim = canHunt ? Nearest(Others.Where(CanBeVictim), feet, killRange) : null;
        if (victim is null)
        {
            Buttons!.KillButtonDisable();
            ShowTarget(victim: null, isReady: false);
            return;
        }
        bool isReady = Buttons!.KillButtonEnable(victim.Player!);
        ShowTarget(victim, isReady);
    }

    /// <summary>
    /// Outlines the target if <paramref name="isReady"/> is true, and removes the outline of the last target. A victim is outlined only while the player can
    /// kill them, a robber even before the cop is close enough to catch them.
    /// </summary>
    void ShowTarget(PlayerController? victim, bool isReady)
    {
        if (mTarget != victim && mTarget.IsAlive()) mTarget.HighlightHumanToKill(false);
        mTarget = victim;
        victim?.HighlightHumanToKill(isReady);
    }

    static bool CanBeVictim(PlayerController other) => !other.IsGhoat && !other.IsInVent && other.pCurrPlayerState != PlayerState.HideIn
        && other.Player is { IsDevil: false, IsSpectator: false };

    static PlayerController? Nearest(IEnumerable<PlayerController> figures, Vector2 feet, float range) =>
        figures.Where(figure => IsAtHand(feet, figure.Node.WorldPosition, range))
            .MinBy(figure => Vector2.DistanceSquared(figure.Node.WorldPosition, feet));

    static bool IsAtHand(Vector2 from, Vector2 to, float range) => Vector2.Distance(from, to) <= range && IsRayDirectColliedPlayer(to, from);

    /// <summary>Whether there is no wall between two positions.</summary>
    static bool IsRayDirectColliedPlayer(Vector2 target, Vector2 from) => MapThings.Layout?.Obstacles.CanSee(from, target) ?? true;
}

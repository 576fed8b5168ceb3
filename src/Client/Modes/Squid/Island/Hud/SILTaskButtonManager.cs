/*
 * Remembers the one object that the use button acts on, and carries out the action when the button
 * is tapped. UseButtonEnable stores the object and lights the button, UseButtonDisable clears
 * both, and UseButtonOnTap picks the action by the type of the stored object: it starts a task or
 * queues a screen. Taps on either button count only while the game world is in front.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The two buttons of the island. One uses the object in reach, e.g. a task or the buzzer, and the other opens the map.</summary>
public sealed class SILTaskButtonManager : Component
{
    [Field] ActionButton mUse = null!;
    [Field] Label mUseButtonLabel = null!;
    [Field] Button mMap = null!;
    [Field] FadeGroup mAll = null!;

    /// <summary>
    /// Null while there is nothing to use; a tap then does nothing.
    /// </summary>
    ActionableObject? mUsable;

    public static SILTaskButtonManager? Instance { get; private set; }

    /// <summary>What the use button offers now, for the report of drive mode.</summary>
    public string Offers => $"{mUsable?.buttonType} {mUsable?.sTaskId}".Trim();

    static GameManager Game => GameManager.GetInstance();

    /// <summary>True while no screen, such as the map or a mini-game, covers the game world.</summary>
    static bool IsWorldInFront => Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;
    /// <summary>
    /// Worked out anew at each use, so a clip name follows the player's current role. Without a
    /// local player it is "green".
    /// </summary>
    static string sSuffix => Game.GameData.GetMyPlayer() is { IsDevil: true } ? "red" : "green";

    protected override void OnCreated()
    {
        Instance = this;
        mUse.Tapped += UseButtonOnTap;
        mMap.Tapped += MiniMapButtonOnTap;
    }

    /// <summary>
    /// Starts idle each time, so that an object stored before the component was disabled can't be
    /// used afterwards.
    /// </summary>
    protected override void OnEnabled() => UseButtonDisable();

    protected override void OnDestroyed()
    {
        // Clears the reference only if it still points here, since a newer instance may have taken
        // its place already.
        if (Instance == this) Instance = null;
    }

    protected override void OnFrame()
    {
        // This only changes how the buttons look. The tap handlers check IsWorldInFront
        // themselves.
        mAll.Alpha = IsWorldInFront ? 1 : 0;
        // Spectators, and a client without a local player yet, lose the use button but keep the
        // map button.
        mUse.Node.Active = Game.GameData.GetMyPlayer() is { IsSpectator: false };
    }

    public void UseButtonEnable(ActionableObject thing)
    {
        mUsable = thing;
        mUse.Show(ClipOf(thing.buttonType, "active"), isAwake: true);
        mUseButtonLabel.Text = ActionableObject.WordFor(thing.buttonType);
    }

    public void UseButtonDisable()
    {
        mUsable = null;
        mUse.Show($"use_idle_{sSuffix}", isAwake: false);
        mUseButtonLabel.Text = "";
    }

    public void UseButtonOnTap()
    {
        // The local copy keeps the rest of the method on one object, even if a call below changes
        // mUsable.
        if (!IsWorldInFront || mUsable is not { } thing) return;
        mUse.Press(ClipOf(thing.buttonType, "press"));
        QZPopUpManager.Instance?.HideEmoteWheel();
        if (thing.buttonType is ButtonType.ADMIN or ButtonType.SECURITY_CAM) Game.GetMySRPlayerController()?.PlayerVoiceController.PlayRandomPlayerVoiceClips();
        // A type without a case here still gets the press clip above, but no action follows.
        switch (thing.buttonType)
        {
            case ButtonType.USE: SILInGameTaskManager.Instance?.StartTaskWithId(thing.sTaskId); break;
            case ButtonType.EMERGENCY_MEETING: UIManager.Instance.QueuePush(ScreenId.BuzzerPopupId); break;
            case ButtonType.ADMIN:
                QZGameAnalyticsDataHandler.Instance.TotalTimesAdminUsed++;
                UIManager.Instance.QueuePush(ScreenId.AdminScreenPopupId);
                break;
            case ButtonType.SECURITY_CAM:
                QZGameAnalyticsDataHandler.Instance.TotalTimesCameraUsed++;
                UIManager.Instance.QueuePush(ScreenId.CameraRoomPopupId);
                break;
        }
    }

    static void MiniMapButtonOnTap()
    {
        if (!IsWorldInFront) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        QZPopUpManager.Instance?.HideEmoteWheel();
        UIManager.Instance.QueuePush(ScreenId.MiniMapnPopupId);
        QZ_GameEventHandler.Instance().TriggerOnMiniMapOpened(isOpen: true);
    }

    /// <summary>
    /// The name is built from type, state and squad colour: SECURITY_CAM with "press" gives
    /// "cam_press_red" for a devil. Types without clips of their own, such as EMERGENCY_MEETING,
    /// share the "use" ones.
    /// </summary>
    static string ClipOf(ButtonType type, string state) => type switch
    {
        ButtonType.ADMIN => $"admin_{state}_{sSuffix}",
        ButtonType.SECURITY_CAM => $"cam_{state}_{sSuffix}",
        _ => $"use_{state}_{sSuffix}",
    };
}

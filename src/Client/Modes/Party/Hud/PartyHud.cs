/*
 * Keeps the HUD current in two ways: the spectator count, the emote button and the walking keys
 * are read anew each frame, while the latency changes when the game raises a measurement event.
 * The button handlers are attached once on creation. The game's event is held only from OnEnabled
 * to OnDisabled.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>The HUD that all games of Pool Party share: settings, latency, spectators, emotes, and the walking keys until the player walks.</summary>
public sealed class PartyHud : Component
{
    [Field] Button mSettings = null!;
    [Field] QZEmoteParentBtn mEmoteButton = null!;
    [Field] Label mPingText = null!, m_numberOfSpectatorCnt = null!;
    [Field] Node m_spectorCountHolder = null!, mWalkKeys = null!;

    /// <summary>
    /// Set once and never cleared, so the walking keys stay away after the first movement, even
    /// when the player stands still again.
    /// </summary>
    bool mHasWalked;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        mSettings.Tapped += () => QZPopUpManager.Instance?.ShowSettingsInMatch();
        mEmoteButton.InitializeButton(() => QZPopUpManager.Instance?.ShowEmoteWheel());
        // Fills the label at once, since ShowPing otherwise runs only when a latency event
        // arrives.
        ShowPing(Game.SFS.GetPingRate());
    }

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;
    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnFrame()
    {
        int spectators = PartyRoom.State.SpectatorPlayers().Count;
        m_spectorCountHolder.Active = spectators > 0;
        m_numberOfSpectatorCnt.Text = spectators.ToString(CultureInfo.InvariantCulture);
        // Spectators can walk about, too. Their figure is only found here: MyFigure is null for them.
        var me = DPGGameManager.Instance?.mainPlayer;
        mEmoteButton.Node.Active = !PartyRoom.IsWatching;
        // Without a figure the button counts as usable.
        mEmoteButton.EnableDisableInteraction(PartyRoom.MyFigure?.m_canEmote ?? true);
        if (me is not null && me.pMoveDirection != default) mHasWalked = true;
        // The pattern also fails on null, so the keys stay hidden until there is a figure whose
        // joystick movement counts.
        mWalkKeys.Active = !mHasWalked && me is { ignoreJoystickMovement: false };
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is LatencyMearsuredEvent measured) ShowPing(measured.Latency);
    }

    void ShowPing(int latency)
    {
        mPingText.Text = string.Create(CultureInfo.InvariantCulture, $"{latency} ms");
        mPingText.Color = QZ_UtilityClass.ColorOfPing(latency);
    }
}

using Protocol.Rooms;

namespace Client;

/// <summary>Faces over heads: mine from the wheel, those of others as they come, and bots gloat now and then.</summary>
public sealed class MatchEmotes : ActorCompListener
{
    const string kKey = "T";
    const float kGloats = 0.35f, kWheelWaits = 4;

    /// <summary>Giggle, hooray and ahoy.</summary>
    static readonly int[] sGloating = [1, 2, 5];

    [Field] Button mButton = null!;

    float mOpenFor;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Game.RaiseEvent += OnGameEvent;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Game.RaiseEvent -= OnGameEvent;
        QZPopUpManager.Instance?.HideEmoteWheel();
    }

    protected override void OnFrame()
    {
        if (GameKeys.WentDown(kKey) && mButton.Interactable && mButton.Node.IsActive) mButton.Tap();
        mOpenFor = QZEmojiHandler.instance is { isEmoteWheelOpen: true } ? mOpenFor + Clock.Delta : 0;
        if (mOpenFor > 0 && IsWheelInTheWay()) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>He fights on, has forgotten it, or a screen has something to tell him.</summary>
    bool IsWheelInTheWay()
    {
        bool isOverIt = QZEmojiHandler.instance!.Rect.Box.Contains(Pointer.Main.Position) || mButton.Rect.Box.Contains(Pointer.Main.Position);
        return (!isOverIt && (Pointer.Main.WentDown || mOpenFor > kWheelWaits))
            || Game.GameData.State.IsMatchOver() || UIManager.Instance.GetScreen(ScreenId.KillCamePopUpScreenId) is not null;
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Data is not PlayerStats { isKilled: true, killerId: { Length: > 0 } killer } || killer == e.actorId) return;
        if (Game.GameData.State.GetActorPlayer(killer).IsBot() && Random.Shared.NextSingle() < kGloats)
            Show(killer, sGloating[Random.Shared.Next(sGloating.Length)]);
    }

    static void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } shown }) Show(shown.PlayerId, shown.ReactionEmojiId);
    }

    static void Show(string player, int emote)
    {
        if (Game.GetPWPlayerController(player) is { InputController: { m_canEmote: true } figure }) figure.ShowEmote($"{emote}");
    }
}

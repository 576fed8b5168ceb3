using System.Collections;
using Client;
using QZ_MiniTasks;

namespace Quorrels.UI;

/// <summary>Presents a new crate, then moves it into its slot.</summary>
public sealed class CrateSlotRevealPopup : PopUp
{
    const float kPresentationTime = 2, kFlightTime = 0.6f, kScaleInSlot = 0.26f;

    [Field] CardBoxScript cardBox = null!;
    [Field] Button closeBtn = null!;
    [Field] Label crateName = null!;
    [Field] FadeGroup mStage = null!;

    IBattleCaseSlot _crate = null!;
    Action<IBattleCaseSlot>? callback;
    Node? targetGameObject;
    bool _isClosing, mHasArrived;

    /// <param name="onLanded">Called when the crate has reached its slot, or just before the popup closes if there is no slot.</param>
    /// <param name="slot">The slot to which the crate flies. If it is null, the popup just closes.</param>
    public static Task Open(IBattleCaseSlot crate, Action<IBattleCaseSlot>? onLanded, Node? slot) =>
        UIManager.Instance.Show(ScreenId.CrateSlotRevealPopup, new() { ["data"] = crate, ["callback"] = onLanded, ["targetGameObject"] = slot });

    public override void OnSetup() => closeBtn.Tapped += Close;

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("callback", out callback);
        data.TryGet("targetGameObject", out targetGameObject);
        Init(data.Get<IBattleCaseSlot>("data")!);
    }

    public override void OnPop() => PopFinished();

    public void Init(IBattleCaseSlot crate)
    {
        _crate = crate;
        cardBox.SetupCardBox(crate.Data?.Image ?? "");
        crateName.Text = ScriptLocalization.Get(crate.Data?.Name).ToUpperInvariant();
        Run(Present());
    }

    public void Close()
    {
        if (_isClosing || !mHasArrived) return;
        _isClosing = true;
        cardBox.StandStill();
        Run(PutIntoSlot());
    }

    IEnumerator Present()
    {
        yield return cardBox.Arrive();
        mHasArrived = true;
        yield return Wait.Seconds(kPresentationTime);
        Close();
    }

    IEnumerator PutIntoSlot()
    {
        if (targetGameObject.IsAlive())
        {
            var slot = targetGameObject.Rect!.Box;
            mStage.FadeTo(0, kFlightTime);
            cardBox.Node.ScaleTo(kScaleInSlot, kScaleInSlot, kFlightTime);
            // A slot shows its crate above the middle.
            yield return cardBox.Node.FlyTo(slot.X + slot.Width / 2, slot.Y + slot.Height * 0.75f, kFlightTime);
            QZ_SoundManager.Instance.PlayAudioClip("Reward_Arrive");
        }
        callback?.Invoke(_crate);
        UIManager.Instance.CloseScreen(id, playAnimation: false);
    }
}

/*
 * Shows a random power-up, gives it to the fighter who picks it, hides it and shows a newly drawn
 * one after kRespawnDelay. Show and Pick are counterparts: each switches Pickable, the model and
 * the picker together.
 */
using System.Numerics;
using Engine;

namespace Arena;

/// <summary>A power-up that reappears some time after a fighter has taken it.</summary>
public sealed class Gift : PickableItem
{
    const float kRespawnDelay = 14, kHoverHeight = 0.9f;

    [Field] Image mPicture = null!;
    [Field] Template mTaken = null!;
    [Field] List<Sprite> mSprites = [];

    GiftKind mKind;

    protected override void OnFirstFrame() => Show();

    protected override void OnFrame()
    {
        // Floats up and down. Power-ups at different places don't move in step.
        if (Model.IsAlive()) Model.Position = new Vector2(0, kHoverHeight + 0.09f * (float)Math.Sin(Clock.Now * 2.6f + Node.WorldPosition.X));
    }

    public override bool CheckIfPickable() => Pickable && Colliding?.GetAbove<Fighter>() is { IsOut: false };

    public override void Pick(Node picker)
    {
        Pickable = false;
        picker.GetAbove<Fighter>()!.Take(mKind);
        Effects.Show(mTaken, Node.WorldPosition + new Vector2(0, kHoverHeight));
        Model!.Active = false;
        DisablePicker();
        Schedule(Show, kRespawnDelay);
    }

    void Show()
    {
        // Next excludes its upper bound: three kinds give 0 to 2. So mSprites needs a sprite for
        // each kind, in the order of the enum.
        mKind = (GiftKind)App.Random.Next(Enum.GetValues<GiftKind>().Length);
        mPicture.Sprite = mSprites[(int)mKind];
        Node.Name = mKind.ToString();
        Model!.Active = true;
        Pickable = true;
        EnablePicker();
    }
}

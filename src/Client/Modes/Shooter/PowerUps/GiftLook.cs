using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A gift as it hovers over its place: it pops up, bobs, and bursts when it is taken.</summary>
public sealed class GiftLook : Component
{
    const float kHeard = 11, kHeight = 0.9f;

    [Field] Node mModel = null!;
    [Field] Image mPicture = null!;
    [Field] Feedbacks mTaken = null!;
    [Field] MinimapSign mSign = null!;

    public string Type { get; private set; } = "";

    public static bool IsMystery(string type) => type is Powerup.MUSHROOM or Powerup.EXTRA_LIFE;

    /// <param name="type">Empty: nothing lies there.</param>
    public void Show(string type, float size = 1)
    {
        if (type == Type) return;
        bool isNear = Camera.Main is { } camera && Vector2.Distance(camera.Node.WorldPosition, Node.WorldPosition) < kHeard && Node.IsActive;
        Type = type;
        mModel.Active = mSign.Enabled = type.Length > 0;
        if (type.Length == 0)
        {
            if (isNear) mTaken.Play(Node.WorldPosition);
            return;
        }
        mPicture.Sprite = Content.Get<Sprite>(type switch
        {
            Powerup.HEALTH => "common/gift_health",
            Powerup.SHIELD => "common/gift_shield",
            Powerup.SPEED => "common/gift_speed",
            Powerup.AMMO => "common/gift_ammo",
            Powerup.GRENADE => "common/gift_grenade",
            _ => "common/gift_mystery",
        });
        if (isNear) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Power_Appears");
        Tween.StopAll(mModel);
        mModel.Scale = Vector2.Zero;
        mModel.ScaleTo(size, size, 0.35f).With(Ease.OutBack);
    }

    protected override void OnCreated() => mModel.Active = mSign.Enabled = false;

    protected override void OnFrame()
    {
        if (mModel.Active) mModel.Position = new(0, kHeight + 0.09f * MathF.Sin(Clock.Now * 2.6f + Node.WorldPosition.X));
    }
}

using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A gift as it hovers over its place: it pops up, bobs, and bursts when it is taken.</summary>
public sealed class GiftLook : Component
{
    const float kHeard = 11, kHeight = 0.9f;

    [Field] Node mModel = null!;
    [Field] Node goModel_Health = null!;
    [Field] Node goModel_Shield = null!;
    [Field] Node goModel_Speed = null!;
    [Field] Node goModel_Grenade = null!;
    [Field] Node goModel_Ammo = null!;
    [Field] Node goModel_Mystery = null!;
    [Field] Feedbacks mTaken = null!;
    string mType = "", mPoppedUp = "";

    bool IsHeard => Node.IsActive && Camera.Main is { } camera && Vector2.Distance(camera.Node.WorldPosition, Node.WorldPosition) < kHeard;

    public static bool IsMystery(string type) => type is Powerup.MUSHROOM or Powerup.EXTRA_LIFE;

    /// <param name="type">Empty: nothing lies there.</param>
    public void Choose(string type)
    {
        mType = type;
        goModel_Health.Active = type == Powerup.HEALTH;
        goModel_Shield.Active = type == Powerup.SHIELD;
        goModel_Speed.Active = type == Powerup.SPEED;
        goModel_Grenade.Active = type == Powerup.GRENADE;
        goModel_Ammo.Active = type == Powerup.AMMO;
        // the charge for the super weapon has no shape of its own, and must be seen all the same
        goModel_Mystery.Active = IsMystery(type) || type == Powerup.SUPERWEAPON;
    }

    /// <summary>Once for each gift, however often the room tells of it.</summary>
    public void PopUp(float size = 1)
    {
        if (mPoppedUp == mType) return;
        mPoppedUp = mType;
        if (IsHeard) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Power_Appears");
        Tween.StopAll(mModel);
        mModel.Active = true;
        mModel.Scale = Vector2.Zero;
        mModel.ScaleTo(size, size, 0.35f).With(Ease.OutBack);
    }

    public void Burst()
    {
        if (mModel.Active && IsHeard) mTaken.Play(Node.WorldPosition);
        mModel.Active = false;
        mPoppedUp = "";
    }

    protected override void OnFrame()
    {
        if (mModel.Active) mModel.Position = new(0, kHeight + 0.09f * (float)Math.Sin(Clock.Now * 2.6f + Node.WorldPosition.X));
    }
}

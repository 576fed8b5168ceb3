using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>The model of a power-up on the map: pops up, hovers, and bursts when the power-up disappears.</summary>
public sealed class GiftLook : Component
{
    const float kSoundRange = 11, kHoverHeight = 0.9f, kBobHeight = 0.09f, kBobSpeed = 2.6f;

    [Field] Node mModel = null!;
    [Field] Node goModel_Health = null!;
    [Field] Node goModel_Shield = null!;
    [Field] Node goModel_Speed = null!;
    [Field] Node goModel_Grenade = null!;
    [Field] Node goModel_Ammo = null!;
    [Field] Node goModel_Mystery = null!;
    [Field] Feedbacks mTaken = null!;
    string mType = "", mShownType = "";

    bool IsHeard => Node.IsActive && Camera.Main is { } camera && Vector2.Distance(camera.Node.WorldPosition, Node.WorldPosition) < kSoundRange;

    public static bool IsMystery(string type) => type is Powerup.MUSHROOM or Powerup.EXTRA_LIFE;

    /// <param name="type">Type of the power-up; empty for none.</param>
    public void Choose(string type)
    {
        mType = type;
        goModel_Health.Active = type == Powerup.HEALTH;
        goModel_Shield.Active = type == Powerup.SHIELD;
        goModel_Speed.Active = type == Powerup.SPEED;
        goModel_Grenade.Active = type == Powerup.GRENADE;
        goModel_Ammo.Active = type == Powerup.AMMO;
        // The charge for the super weapon has no model of its own.
        goModel_Mystery.Active = IsMystery(type) || type == Powerup.SUPERWEAPON;
    }

    /// <summary>Shows the model with an animation, unless it already shows a power-up of this type.</summary>
    public void PopUp(float size = 1)
    {
        if (mShownType == mType) return;
        mShownType = mType;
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
        mShownType = "";
    }

    protected override void OnFrame()
    {
        if (!mModel.Active) return;
        // The place is part of the phase, so that power-ups next to each other don't move in step.
        float bob = (float)Math.Sin(Clock.Now * kBobSpeed + Node.WorldPosition.X);
        mModel.Position = new(0, kHoverHeight + kBobHeight * bob);
    }
}

/*
 * Adds a range picture and a label below the figure's node in `OnCreated`, then updates both in
 * each frame from the character's condition, the weapon in hand and the player's settings. Both
 * are hidden while the character is dead.
 */
namespace Client;

/// <summary>What the settings add to my own figure: how far auto aim sees, and in words why the weapon is silent.</summary>
public sealed class AimHelp : Component
{
    const float kPicture = 5.12f, kRangeAlpha = 0.35f;

    static readonly Vector2 sWordsAt = new(0, -0.75f);

    PWInputController mControls = null!;
    Image mRange = null!;
    Label mWords = null!;

    static ProfileManager Kept => GameManager.GetInstance().ProfileManager;

    protected override void OnCreated()
    {
        mControls = Node.Get<PWInputController>()!;
        mRange = new Node("Aim range", Node).Add<Image>();
        (mRange.Sprite, mRange.SortLayer, mRange.Color) = (Content.Get<Sprite>("aim_range"), "Marks", Color.White with { A = kRangeAlpha });
        mWords = new Node("Weapon", Node) { Position = sWordsAt }.Add<Label>();
        (mWords.Style, mWords.Size, mWords.SortLayer, mWords.Align) = ("label", 5, "Top", Align.Center);
    }

    protected override void OnFrame()
    {
        bool fights = mControls.Character.Condition != CharacterCondition.Dead;
        var aim = mControls.Weapon.AutoAim;
        // The null check on `aim` must stay here, since the scale below relies on it.
        mRange.Node.Active = fights && aim is not null && Kept.isAutoAim && Kept.isAutoAimVisionEnabled;
        // A scan radius of 5.12 gives a scale of 2, as the diameter is 10.24 and the picture is
        // 5.12 wide.
        if (mRange.Node.Active) mRange.Node.Scale = new(2 * aim!.ScanRadius / kPicture);
        string term = fights && Kept.isWeaponTextAssistEnabled ? Explain(mControls.Weapon.Gun) : "";
        mWords.Node.Active = term.Length > 0;
        if (term.Length > 0) mWords.Term = term;
    }

    /// <summary>
    /// Reloading comes first. With 1 round loaded, 2 needed per shot and none in stock, the weapon
    /// is out of ammo; with any stock left, the text stays empty.
    /// </summary>
    static string Explain(ShooterWeapon? gun) =>
        gun is null ? ""
        : gun.State is WeaponState.ReloadStart or WeaponState.Reload ? "RELOADING"
        : gun.AmmoLoaded < gun.AmmoPerShot && gun is { InfiniteAmmo: false, AmmoAvailable: 0 } ? "OUT OF AMMO" : "";
}

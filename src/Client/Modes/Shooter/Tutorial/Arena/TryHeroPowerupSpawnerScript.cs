namespace Client;

/// <summary>One place for power-ups, with the seconds until the next one.</summary>
public sealed class TryHeroPowerupSpawnerScript : Component
{
    const float kAgain = 7;
    /// <summary>A number is read for nearly its whole second.</summary>
    const float kLead = 0.9f;

    TryHeroPowerupScript? tryHeroPowerupScript;
    Label cooldownTxt = null!;
    float iRespawnCooldownTime = 15, fTime;
    int mShownSeconds;

    public void SetPowerup(TryHeroPowerupScript powerUp)
    {
        tryHeroPowerupScript = powerUp;
        fTime = 0;
    }

    public TryHeroPowerupScript? GetPowerup() => tryHeroPowerupScript;
    public string GetPowerType() => tryHeroPowerupScript?.sType ?? "";

    public void EquippedPowerup(string sPowerType)
    {
        (iRespawnCooldownTime, fTime) = (kAgain, kAgain + kLead);
        Unschedule(RespawnPowerup);
        Schedule(RespawnPowerup, iRespawnCooldownTime);
        TryHeroPowerupManagerScript.instance?.Equip(sPowerType);
    }

    public void RespawnPowerup()
    {
        Unschedule(RespawnPowerup);
        tryHeroPowerupScript?.InitPowerUp(TryHeroPowerupManagerScript.GetPowerType());
    }

    protected override void OnCreated()
    {
        var pad = new Node("Pad", Node).Add<Image>();
        (pad.Sprite, pad.SortLayer) = (Content.Get<Sprite>("common/pad"), "Marks");
        cooldownTxt = new Node("Seconds", Node) { Position = new(0, 0.2f) }.Add<Label>();
        (cooldownTxt.Style, cooldownTxt.Size, cooldownTxt.SortLayer, cooldownTxt.Align) = ("number", 7, "Above", Align.Center);
        fTime = iRespawnCooldownTime + kLead;
    }

    protected override void OnFrame()
    {
        if (fTime > 1) fTime -= Clock.Delta;
        int seconds = fTime > 1 ? (int)fTime : 0;
        if (seconds != mShownSeconds) cooldownTxt.Text = seconds > 0 ? $"{seconds}" : "";
        mShownSeconds = seconds;
    }

    protected override void OnDisabled() => Unschedule(RespawnPowerup);
}

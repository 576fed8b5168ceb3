namespace Client;

/// <summary>A spawn point for power-ups, which shows the seconds until the next one.</summary>
public sealed class TryHeroPowerupSpawnerScript : Component
{
    const float kRespawnTime = 7;
    /// <summary>Seconds added to the countdown, so that its first number can be seen for nearly a whole second.</summary>
    const float kExtraCountdown = 0.9f;

    TryHeroPowerupScript? tryHeroPowerupScript;
    Label cooldownTxt = null!;

    /// <summary>Seconds until the next power-up; at first, until <see cref="TryHeroPowerupManagerScript"/> places the first ones.</summary>
    float iRespawnCooldownTime = 15;

    /// <summary>Seconds left of the countdown.</summary>
    float fTime;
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
        iRespawnCooldownTime = kRespawnTime;
        fTime = kRespawnTime + kExtraCountdown;
        Unschedule(RespawnPowerup);
        Schedule(RespawnPowerup, iRespawnCooldownTime);
        TryHeroPowerupManagerScript.instance?.Equip(sPowerType);
    }

    public void RespawnPowerup()
    {
        // If this is called before the countdown ends, the scheduled call is no longer needed.
        Unschedule(RespawnPowerup);
        tryHeroPowerupScript?.InitPowerUp(TryHeroPowerupManagerScript.GetPowerType());
    }

    protected override void OnCreated()
    {
        var pad = new Node("Pad", Node).Add<Image>();
        pad.Sprite = Content.Get<Sprite>("common/pad");
        pad.SortLayer = "Marks";
        cooldownTxt = new Node("Seconds", Node) { Position = new(0, 0.2f) }.Add<Label>();
        cooldownTxt.Style = "number";
        cooldownTxt.Size = 7;
        cooldownTxt.SortLayer = "Above";
        cooldownTxt.Align = Align.Center;
        fTime = iRespawnCooldownTime + kExtraCountdown;
    }

    protected override void OnFrame()
    {
        if (fTime > 1) fTime -= Clock.Delta;
        // Below one second, no number is shown.
        int seconds = fTime > 1 ? (int)fTime : 0;
        if (seconds != mShownSeconds) cooldownTxt.Text = seconds > 0 ? $"{seconds}" : "";
        mShownSeconds = seconds;
    }

    protected override void OnDisabled() => Unschedule(RespawnPowerup);
}

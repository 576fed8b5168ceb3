using Protocol.Rooms;

namespace Client;

/// <summary>The power-up in my hand: a tap uses it, a grenade flies to where I point.</summary>
public sealed class PowerUpButton : Component
{
    const string kKey = "E";

    [Field] Button mButton = null!;
    [Field] Image mIcon = null!;
    [Field] Image mTime = null!;
    [Field] Label mWait = null!;
    [Field] Node mContent = null!;

    string mShown = "";

    static Actor? Me => GameManager.GetInstance().GameData.State.MyPlayer();

    protected override void OnFirstFrame()
    {
        mButton.Tapped += Use;
        // a royale has pockets instead
        Node.Active = !GameManager.GetInstance().IsBRGameMode();
    }

    protected override void OnFrame()
    {
        if (Me is not { } me) return;
        if (Keys.WentDown(kKey)) Use();
        string type = me.GetPowerUp()?.powerUpType ?? "";
        if (type != mShown)
        {
            mShown = type;
            mContent.Active = type.Length > 0;
            if (type.Length > 0)
            {
                mIcon.Sprite = Content.Get<Sprite>(PowerUpEffects.IconOf(type));
                Node.Punch(new(0.25f, 0.25f), 0.4f);
            }
        }
        mTime.Fill = me.GetTimer(Ids.PLAYER_POWER_UP_TIMER) is { TimeFull: > 0 } timer ? (float)timer.TimeLeft / timer.TimeFull : type.Length > 0 ? 1 : 0;
        int wait = ((me.GetTimer(Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER)?.TimeLeft ?? 0) + 999) / 1000;
        string text = type.Length == 0 && wait > 0 ? $"{wait}" : "";
        if (mWait.Text != text) mWait.Text = text;
    }

    void Use()
    {
        if (PWGameManager.Instance?.mainPlayer?.InputController is not { } mine || mine.Character.Condition == CharacterCondition.Dead) return;
        if (mShown == Powerup.GRENADE) mine.Thrower?.ThrowAtPointer();
        else if (mine.PowerUps.CanActivatePowerUp()) mine.PowerUps.SendPowerUpActivatedData();
    }
}

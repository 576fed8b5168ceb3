/*
 * Builds the row from the local player's state: Show writes the count, then makes one LiveScript
 * heart per possible life.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The player's lives as a row of hearts. Lost lives are crossed out, the latest one with an animation.</summary>
public sealed class LivesPanelScript : Component
{
    const float kMaxFullSizeHearts = 3;

    [Field] Template mHeart = null!;
    [Field] Node trParent = null!;
    [Field] Label txtRemainLive = null!;
    [Field] HeartSkin heartSkin = null!;

    public void Show()
    {
        var me = GameManager.GetInstance().GameData.State.MyPlayer();
        int lives = me.GetNumberOfLives();
        int most = me.GetMaxLives();
        txtRemainLive.Text = $"{QZ_UI_Screen_Strings.LIVES} {lives}/{most}";
        // The float constant avoids integer division: 5 lives give 3 / 5 = 0.6, while up to 3 keep
        // full size.
        trParent.Scale = new(MathF.Min(1, kMaxFullSizeHearts / most));
        for (int i = 0; i < most; i++)
        {
            bool isLost = i >= lives;
            // With 2 of 3 lives left, only index 2 matches; at full lives no index does, so
            // nothing animates.
            bool isJustLost = i == lives;
            var heart = mHeart.Make(trParent).Get<LiveScript>()!;
            heart.imgBg.Color = heartSkin.PlayerInColor;
            heart.ShowCross(isLost, isJustLost);
        }
    }
}

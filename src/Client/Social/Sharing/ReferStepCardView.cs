using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>Card for a step on the way to the referral reward. A spotlight turns on and the image rises into it.</summary>
public sealed class ReferStepCardView : Component
{
    const float kCardInterval = 0.25f, kRiseTime = 0.3f, kStartOffset = -130, kLowTop = 120, kLowBottom = -40, kHighBottom = 80;

    [Field] Image mPicture = null!;
    [Field] Image mSpot = null!;
    [Field] Label cardIndex = null!;
    [Field] Label mHeading = null!;
    [Field] Label mSubHeading = null!;
    [Field] Image m_arrow = null!;
    [Field] Node m_content = null!;
    [Field] bool shouldOffsetY = true;

    int mIndex;

    public void SetData(BaseCardData data, int dataIndex)
    {
        mPicture.Sprite = Content.Get<Sprite>(data.Icon);
        mIndex = dataIndex;
        cardIndex.Text = $"#{dataIndex + 1}";
        mHeading.Text = data.RowText;
        mSubHeading.Text = data.SubText;
        m_arrow.Node.Active = dataIndex > 0;
        Run(Appear(dataIndex));
    }

    /// <summary>Places the content of the card. If <see cref="shouldOffsetY"/> is true, it stands lower on every other card. Not in use.</summary>
    public void SetContentPosition()
    {
        var (top, bottom) = shouldOffsetY && mIndex % 2 == 1 ? (kLowTop, kLowBottom) : (0, kHighBottom);
        Rect content = m_content.Rect!;
        content.OffsetMax = content.OffsetMax with { Y = -top };
        content.OffsetMin = content.OffsetMin with { Y = bottom };
    }

    IEnumerator Appear(int index)
    {
        float target = mPicture.Rect.Position.Y;
        mPicture.Node.Active = false;
        mSpot.Node.Active = false;
        yield return Wait.Seconds((index + 1) * kCardInterval);
        QZ_SoundManager.Instance.PlayAudioClip("Spotlight_On");
        mPicture.Node.Active = true;
        mSpot.Node.Active = true;
        mPicture.Rect.Position += new Vector2(0, kStartOffset);
        mPicture.Rect.SlideTo(x: null, target, kRiseTime).With(Ease.OutBack);
    }
}

using System.Text.Json;

namespace Client;

/// <summary>What a mode costs, what a win in it brings, and how long it is still on.</summary>
public sealed class ModeStakes : Component
{
    const string kDoubling = "rush";
    const float kRefresh = 1;
    const int kTimeParts = 2;

    [Field] Node? mTrophyPill;
    [Field] Label? mTrophies;
    [Field] Node mFeePill = null!;
    [Field] Image mFeeIcon = null!;
    [Field] Label mFee = null!;
    [Field] Node? mTimePill;
    [Field] Label? mTime;

    GameEventEntryDetail? mEvent;

    public void Show(GameEventEntryDetail? shown)
    {
        mEvent = shown;
        var fee = shown?.eventCustomData?.eventFee;
        mFeePill.Active = fee != null;
        if (fee != null) (mFeeIcon.Sprite, mFee.Text) = (IconManager.Instance.GetIconSprite(fee.Type), $"{fee.Value:0}");
        if (mTrophyPill != null && mTrophies != null)
        {
            int trophies = shown == null ? 0 : TrophiesForAWin(shown, ProfileStats.Mine.GetTrophies());
            (mTrophyPill.Active, mTrophies.Text) = (trophies > 0, $"+{trophies}");
        }
        ShowTimeLeft();
    }

    /// <summary>By the tables that the server pays from.</summary>
    public static int TrophiesForAWin(GameEventEntryDetail entry, int owned)
    {
        using var rewards = JsonDocument.Parse(Content.Text("rules/rewards")!);
        using var events = JsonDocument.Parse(Content.Text("rules/events")!);
        if (!List(rewards, "trophyModes").Any(mode => mode.GetInt32() == entry.eventCustomData?.Mode)) return 0;
        int win = List(rewards, "trophies").Last(row => row.GetProperty("from").GetInt32() <= Math.Max(0, owned)).GetProperty("win").GetInt32();
        bool isDoubled = List(events, "events")
            .Any(row => row.GetProperty("id").ValueEquals(entry.eventEntry?.Id) && row.GetProperty("rules").ValueEquals(kDoubling));
        return isDoubled ? win * events.RootElement.GetProperty("rushTrophies").GetInt32() : win;

        static JsonElement.ArrayEnumerator List(JsonDocument table, string name) => table.RootElement.GetProperty(name).EnumerateArray();
    }

    void ShowTimeLeft()
    {
        Unschedule(ShowTimeLeft);
        if (mTimePill == null || mTime == null) return;
        mTimePill.Active = mEvent is { IsIndefiniteEvent: false, HasEventEnded: false };
        if (!mTimePill.Active) return;
        mTime.Text = Util.GetTimeDurationString(TimeSpan.FromSeconds(mEvent!.eventEntry!.EndTime - VLSDKManager.ServerTimestamp), kTimeParts);
        Schedule(ShowTimeLeft, kRefresh);
    }
}

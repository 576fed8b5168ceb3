/*
 * Shows one task or repair as a line of text, with a tick when it is done and a bar for automatic
 * progress. InitTaskUI has to come first, because SetTaskAndRoom reads isSabotage to decide on the
 * room's colour. SetTaskAndRoom and Holds both rely on Shorten, so the check applies the same
 * limits as the display. InGameTaskList finds a row again by its id and updates it in place.
 */
namespace Client;

/// <summary>A row of the task list.</summary>
public sealed class InGameTaskHolder : Component
{
    const int taskRoomCharLimitDefault = 15, taskRoomCharLimitWithTimer = 10, taskDescCharLimitSingleLine = 35, taskDescCharLimitShort = 20,
        kShortRoomLength = 14;
    const string kRoomColor = "#7A3FD0";
    const float kTickTime = 0.2f, kTickStartScale = 1.6f, kDoneAlpha = 0.55f, kFlashAlpha = 0.8f, kFlashTime = 0.5f;

    [Field] Label TaskTitleText = null!, AutoTimerText = null!;
    [Field] Image AutoFillBar = null!;
    [Field] Node TaskDoneTick = null!, mBox = null!;

    /// <summary>Red background, only for repairs.</summary>
    [Field] Graphic TaskHolderBG = null!;

    public string id { get; private set; } = "";
    public bool isDone { get; private set; }
    public bool isSabotage { get; private set; }

    public void InitTaskUI(string taskId, bool sabotage)
    {
        id = taskId;
        isSabotage = sabotage;
        TaskHolderBG.Node.Active = sabotage;
        mBox.Active = !sabotage;
        if (sabotage) TaskTitleText.Color = Color.White;
        if (sabotage) TaskHolderBG.FadeTo(kFlashAlpha, kFlashTime).Loop(times: -1, LoopKind.Back);
        TaskDoneTick.Active = false;
        SetTimerText(text: "", fill: 0);
    }

    public void SetTaskAndRoom(string roomName, string desc, string timerLeft)
    {
        var (room, task) = Shorten(roomName, desc, timerLeft);
        room = Util.ToTitleCaseMultipleWords(room);
        // The tags are added only after shortening, so they neither use up the character limits
        // nor get cut in half.
        if (!isSabotage) room = $"<color={kRoomColor}>{room}</color>";
        TaskTitleText.Text = $"<b>{room}</b>{timerLeft} {task}";
    }

    /// <summary>Whether the texts fit into a row without being cut.</summary>
    public static bool Holds(string roomName, string desc, string timerLeft) => Shorten(roomName, desc, timerLeft) == (roomName, desc);

    static (string Room, string Task) Shorten(string roomName, string desc, string timerLeft)
    {
        int roomLimit = timerLeft == "" ? taskRoomCharLimitDefault : taskRoomCharLimitWithTimer;
        string room = GetStringWithEllipsis(roomName, roomLimit);
        // Counts the room as cut, dots included. Without a timer, a room of 14 characters leaves
        // 35 for the task, but one of 16 becomes 15 + 3 = 18 and leaves 20.
        bool isShortRoom = room.Length + timerLeft.Length <= kShortRoomLength;
        int descriptionLimit = isShortRoom ? taskDescCharLimitSingleLine : taskDescCharLimitShort;
        return (room, GetStringWithEllipsis(desc, descriptionLimit));
    }

    /// <summary>Shows the progress of a task that is completed automatically for a ghost.</summary>
    public void SetTimerText(string text, float fill)
    {
        AutoTimerText.Text = text;
        AutoFillBar.Fill = fill;
    }

    public void SetDone()
    {
        // The list calls this again for completed tasks whenever it is refreshed, which would
        // otherwise replay the tick's animation.
        if (isDone) return;
        isDone = true;
        SetTimerText(text: "", fill: 0);
        TaskDoneTick.Active = true;
        TaskDoneTick.Scale = new(kTickStartScale);
        TaskDoneTick.ScaleTo(1, 1, kTickTime);
        TaskTitleText.Alpha = kDoneAlpha;
    }

    /// <summary>
    /// The dots come on top of maxSize, so a cut text is maxSize + 3 long.
    /// </summary>
    static string GetStringWithEllipsis(string text, int maxSize) => text.Length > maxSize ? text[..maxSize] + "..." : text;
}

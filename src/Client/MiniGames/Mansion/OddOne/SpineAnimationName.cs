namespace QZ_MiniTasks.OddOne;

/// <summary>How an object waits, and what it does when it is found.</summary>
public sealed class SpineAnimationName
{
    public string SpineIdle = "", SpineSelected = "";
}

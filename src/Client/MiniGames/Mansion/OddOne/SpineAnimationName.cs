namespace QZ_MiniTasks.OddOne;

/// <summary>Names of an object's animations: while it waits, and when it is found.</summary>
public sealed class SpineAnimationName
{
    public string SpineIdle = "", SpineSelected = "";
}

namespace Client;

/// <summary>A player's gender. The messages number theirs differently, and the number passes unchanged.</summary>
public enum Gender
{
    Male = 0,
    Female = 1,
    Others = 2,
}

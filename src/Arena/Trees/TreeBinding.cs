using System.Reflection;

namespace Arena;

/// <summary>Copies the value of a shared variable to a plain field or property of a task.</summary>
abstract class TreeBinding
{
    /// <summary>Copies the variable's current value to the task.</summary>
    public abstract void CopyTo(TreeTask task);

    public static TreeBinding Make(MemberInfo member, Type type, SharedVariable variable) =>
        (TreeBinding)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type), member, variable)!;

    sealed class Of<T>(MemberInfo member, SharedVariable variable) : TreeBinding
    {
        readonly SharedVariable<T> mVariable = (SharedVariable<T>)variable;
        T? mCopied;
        /// <summary>The value as an object. It is boxed only when it changes, which is seldom, while it is copied all the time.</summary>
        object? mPacked;

        public override void CopyTo(TreeTask task)
        {
            var value = mVariable.Value;
            if (mPacked is null || !EqualityComparer<T>.Default.Equals(mCopied, value))
            {
                mCopied = value;
                mPacked = value;
            }
            if (member is FieldInfo field) field.SetValue(task, mPacked);
            else ((PropertyInfo)member).SetValue(task, mPacked);
        }
    }
}

using System.Reflection;
using System.Reflection.Emit;

namespace Kelvo.Content;

/// <summary>Follows the string literals of compiled methods through conditions, variables, fields, arguments and results.</summary>
public sealed class StringFlow
{
    private const int Result = -1;

    private readonly Dictionary<object, HashSet<object>> sources = [];

    /// <summary>The string arguments of the calls whose result is thrown away, each with the parameter that it fills.</summary>
    private readonly List<(object Parameter, object[] From)> dropped = [];

    private readonly List<(object Parameter, object[] From)> lastArguments = [];

    /// <summary>The literals that can arrive in the first parameter of any of the methods.</summary>
    public HashSet<Literal> Into(IEnumerable<MethodInfo> methods) => [.. Upstream(methods.Select(FirstParameter)).OfType<Literal>()];

    /// <summary>Those of them that pass, on their way, a call whose result nobody keeps.</summary>
    public HashSet<Literal> IntoAndDropped(IEnumerable<MethodInfo> methods)
    {
        object[] ends = [.. methods.Select(FirstParameter)];
        var way = Upstream(ends);
        var origins = dropped.Where(argument => way.Contains(argument.Parameter)).SelectMany(argument => argument.From);

        // A helper that both the methods and their callers use would otherwise lead back to every caller.
        return [.. Upstream(origins, notBeyond: ends).OfType<Literal>()];
    }

    /// <summary>The literals that any of the methods, or an override of it, can return.</summary>
    public HashSet<Literal> OutOf(IEnumerable<MethodInfo> methods) =>
        [.. Upstream(methods.Select(method => Place.Of(method, Result))).OfType<Literal>()];

    /// <summary>Walks the method once from top to bottom; each entry of the stack is the places that its value may come from.</summary>
    public void Add(MethodBase method, IEnumerable<Instruction> body)
    {
        if (method is MethodInfo { IsVirtual: true } overriding && overriding.ReturnType == typeof(string))
            Connect([Place.Of(method, Result)], Place.Of(overriding.GetBaseDefinition(), Result));

        List<object[]> stack = [];
        Dictionary<int, List<object[]>> branches = [];
        foreach (var instruction in body)
        {
            stack = Join(stack, branches.GetValueOrDefault(instruction.Offset));
            Execute(method, instruction, stack);
            if (instruction.Code.OperandType is OperandType.InlineBrTarget or OperandType.ShortInlineBrTarget)
                branches[instruction.Number] = Join(stack, branches.GetValueOrDefault(instruction.Number));

            if (instruction.Code.FlowControl is FlowControl.Branch or FlowControl.Return or FlowControl.Throw)
                stack = [];
        }
    }

    private static Place FirstParameter(MethodInfo method) => Place.Of(method, method.IsStatic ? 0 : 1);

    private static List<object[]> Join(List<object[]> stack, List<object[]>? other) =>
        other is null ? [.. stack] : [.. other.Select((places, depth) => places.Union(stack.ElementAtOrDefault(depth) ?? []).ToArray())];

    /// <summary>The stack can be empty: an exception handler begins with a value that no instruction pushed.</summary>
    private static object[] Pop(List<object[]> stack)
    {
        if (stack is not [.., var top])
            return [];

        stack.RemoveAt(stack.Count - 1);
        return top;
    }

    /// <summary>The names of stack behaviours list one word for each value, as in "Popref_popi".</summary>
    private static int CountOf(StackBehaviour behaviour) =>
        behaviour is StackBehaviour.Pop0 or StackBehaviour.Push0 ? 0 : behaviour.ToString().Count('_') + 1;

    private static object? PlaceOf(MethodBase method, Instruction instruction) => instruction.Operand switch
    {
        string text => new Literal(text, method.DeclaringType!),
        FieldInfo field => field.FieldType == typeof(string) ? Place.Of(field, 0) : null,
        _ => instruction.Family switch
        {
            "ldarg" or "starg" => Place.Of(method, instruction.Number),
            "ldloc" or "stloc" => Place.Of(method, Result - 1 - instruction.Number),
            "ret" => Place.Of(method, Result),
            _ => null,
        },
    };

    private HashSet<object> Upstream(IEnumerable<object> places, params object[] notBeyond)
    {
        HashSet<object> seen = [.. places];
        var open = new Stack<object>(seen);
        seen.UnionWith(notBeyond);
        while (open.TryPop(out object? place))
        {
            foreach (object source in sources.GetValueOrDefault(place, []).Where(seen.Add))
                open.Push(source);
        }

        return seen;
    }

    private void Execute(MethodBase method, Instruction instruction, List<object[]> stack)
    {
        if (instruction.Code == OpCodes.Pop)
            dropped.AddRange(lastArguments);
        lastArguments.Clear();

        if (instruction is { Operand: MethodBase callee, Code.FlowControl: FlowControl.Call })
        {
            Call(callee, instruction.Code == OpCodes.Newobj, stack);
            return;
        }

        object? place = PlaceOf(method, instruction);
        int pushes = CountOf(instruction.Code.StackBehaviourPush);
        object[][] popped = [.. Enumerable.Range(0, CountOf(instruction.Code.StackBehaviourPop)).Select(_ => Pop(stack))];
        if (place is not null && pushes == 0)
            Connect(popped[0], place);

        object[] pushed = place is null ? [] : [place];
        if (instruction.Code == OpCodes.Dup)
            pushed = popped[0];
        stack.AddRange(Enumerable.Repeat(pushed, pushes));
    }

    private void Call(MethodBase callee, bool creates, List<object[]> stack)
    {
        var parameters = callee.GetParameters();
        foreach (var parameter in parameters.Reverse())
        {
            object[] argument = Pop(stack);
            if (parameter.ParameterType != typeof(string))
                continue;

            var place = Place.Of(callee, parameter.Position + (callee.IsStatic ? 0 : 1));
            Connect(argument, place);
            if (callee is MethodInfo { ReturnType.IsPrimitive: true })
                lastArguments.Add((place, argument));
        }

        if (!callee.IsStatic && !creates)
            Pop(stack);

        if (creates || (callee is MethodInfo returning && returning.ReturnType != typeof(void)))
            stack.Add([Place.Of(callee, Result)]);
    }

    private void Connect(object[] from, object to)
    {
        if (from.Length > 0)
        {
            sources.TryAdd(to, []);
            sources[to].UnionWith(from);
        }
    }

    /// <summary>A field, or a method's argument (from 0 up), result, or local variable (below the result).</summary>
    private sealed record Place(Module Module, int Token, int Index)
    {
        public static Place Of(MemberInfo member, int index) => new(member.Module, member.MetadataToken, index);
    }
}

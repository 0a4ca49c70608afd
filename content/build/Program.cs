using Kelvo.Content;

switch (args)
{
    case [string contentRoot, string outputRoot]:
        return Build(contentRoot, outputRoot).Run(TypeScan.Instances<ContentStep>(typeof(ContentStep).Assembly)) ? 0 : 1;
    case [string contentRoot, string outputRoot, string programFolder]:
        return Build(contentRoot, outputRoot).CheckNames(programFolder) ? 0 : 1;
    default:
        Console.Error.WriteLine(
            "usage: Kelvo.Content CONTENT_FOLDER RESOURCE_FOLDER [PROGRAM_FOLDER, to check the names that it asks for]");
        return 2;
}

static ContentBuild Build(string contentRoot, string outputRoot) =>
    new(Path.GetFullPath(contentRoot), Path.GetFullPath(outputRoot), Console.Out);

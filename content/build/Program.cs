using Kelvo.Content;

if (args is not [string contentRoot, string outputRoot])
{
    Console.Error.WriteLine("usage: Kelvo.Content CONTENT_FOLDER RESOURCE_FOLDER");
    return 2;
}

var build = new ContentBuild(Path.GetFullPath(contentRoot), Path.GetFullPath(outputRoot), Console.Out);
return build.Run(TypeScan.Instances<ContentStep>(typeof(ContentStep).Assembly)) ? 0 : 1;
